import type { Engine } from '../../types';
export async function openCanvas(_engine: Engine): Promise<void> {}
