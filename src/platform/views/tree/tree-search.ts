import type { OxTreeNode } from './tree-model';

type NodeTest = (node: OxTreeNode) => boolean;

/** The first node that passes, parents before their children. */
export function findNode(nodes: readonly OxTreeNode[], test: NodeTest): OxTreeNode | undefined {
  for (const node of nodes) {
    const found = test(node) ? node : findNode(node.nodes ?? [], test);
    if (found) {
      return found;
    }
  }
  return undefined;
}

export function findNodes(nodes: readonly OxTreeNode[], test: NodeTest): OxTreeNode[] {
  const found: OxTreeNode[] = [];
  const visit = (node: OxTreeNode) => {
    if (test(node)) {
      found.push(node);
    }
    node.nodes?.forEach(visit);
  };
  nodes.forEach(visit);
  return found;
}

/** The node itself or the nearest one above it that passes. */
export function findParent(node: OxTreeNode | undefined, test: NodeTest): OxTreeNode | undefined {
  let candidate = node;
  while (candidate && !test(candidate)) {
    candidate = candidate.parentNode;
  }
  return candidate;
}
