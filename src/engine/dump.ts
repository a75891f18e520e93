/** Describes a node and all nodes below it as text, so that tests can compare screens without images. */
import type { Node } from './node/Node';

const short = (value: number) => String(Math.round(value * 100) / 100 || 0);

export function dump(node: Node, indent = ''): string {
  const parts = [`${indent}${node.name || '(unnamed)'} ${short(node.x)},${short(node.y)}`];
  if (node.scaleX !== 1 || node.scaleY !== 1) parts.push(`scale ${short(node.scaleX)},${short(node.scaleY)}`);
  if (node.rotation !== 0) parts.push(`turned ${short(node.rotation)}`);
  if (node.opacity !== 255) parts.push(`opacity ${short(node.opacity)}`);
  if (!node.active) parts.push('inactive');
  for (const component of node.components) {
    const text = component.describe?.();
    if (text) parts.push(text);
  }
  return [parts.join(' '), ...node.children.map((child) => dump(child, `${indent}  `))].join('\n');
}
