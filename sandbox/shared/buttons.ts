/**
 * Adds a fixed column of buttons at the window's top left, one per entry in the record's order; a
 * click runs that entry's function.
 */
export function addButtons(buttons: Readonly<Record<string, () => void>>): void {
  const box = document.createElement('div');
  box.style.cssText = 'position:fixed;left:0;top:0;width:130px;display:grid;gap:3px;padding:6px;font:13px sans-serif';
  for (const [name, run] of Object.entries(buttons)) {
    const button = document.createElement('button');
    button.textContent = name;
    button.onclick = run;
    box.append(button);
  }
  document.body.append(box);
}
