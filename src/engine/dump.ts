/** Describes a node and all nodes below it as text, for tests and developers. */
import type { Node } from './node/Node';

const rounded = (value: number) => String(Math.round(value * 100) / 100 || 0);

export function dump(node: Node, indent = ''): string {
  const parts = [`${indent}${node.name || '(unnamed)'} ${rounded(node.x)},${rounded(node.y)}`];
  if (node.scaleX !== 1 || node.scaleY !== 1) parts.push(`scale ${rounded(node.scaleX)},${rounded(node.scaleY)}`);
  if (node.rotation !== 0) parts.push(`turned ${rounded(node.rotation)}`);
  if (node.opacity !== 255) parts.push(`opacity ${rounded(node.opacity)}`);
  if (!node.active) parts.push('inactive');
  for (const component of node.components) {
    const text = component.describe?.();
    if (text) parts.push(text);
  }
  return [parts.join(' '), ...node.children.map((child) => dump(child, `${indent}  `))].join('\n');
}
