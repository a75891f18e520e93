/** Shows the ground of the next stage on the home screen. If its images load late, the ground fades in. */
import { actionFrameTime as frameTime } from '../common/clock';
import { GValue } from '../common/GValue';
import { GConfig } from '../config/GConfig';
import { type Atlas, act, engine, Sprite } from '../engine';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';

export function showGround(): void {
  const level = GConfig.getLevelData(TData.getStage());
  if (!level) return;
  const world = GValue.EntityWorld;
  const showAtlas = (atlas: Atlas, seconds: number) => {
    // a stage that has been started shows its own ground
    if (!world.isValid || world.m_gameClick) return;
    const { mapBg } = world.addEntitySys;
    const ground = mapBg.getOrAdd(Sprite);
    Object.assign(ground, { drawMode: 'tiled', sizeMode: 'fixed', frame: atlas.frame(`bg${level.bgId}`) });
    const { width, height } = GValue.Size_View;
    Object.assign(mapBg, { width: width / GValue.MapScale, height: height / GValue.MapScale, opacity: 0 });
    mapBg.run(act.fadeTo(seconds, 255));
  };
  const loadedAtlas = engine.assets.loaded('atlas', level.wallAtlas);
  if (loadedAtlas) showAtlas(loadedAtlas, 0);
  else GFunc.load_atlas(level.wallAtlas, (atlas) => showAtlas(atlas, 8 * frameTime));
}
