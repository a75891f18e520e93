/** `?promotion=strip`: the strip at the lower edge, as the game hangs it there. */
import { engine } from '../../src/engine';
import { Quillo } from '../../src/promotion/Quillo';
import { matrixMiddle } from '../../src/promotion/widgets/Matrix';
import { openWidgets } from '../shared/widgets';

export default async function open(options: URLSearchParams): Promise<void> {
  const host = await openWidgets(options);
  host.y = matrixMiddle();
  host.x = engine.view.width / 2;
  Quillo.createQuilloUI_Matrix(host, { isOffSwitch: true });
}
