/** Shows the ground of the next stage on the home screen. If its images load late, the ground fades in. */
import { actionFrameTime as frameTime } from '../common/clock';
import { GValue } from '../common/GValue';
import { GConfig } from '../config/GConfig';
import { type Atlas, act, engine, Sprite } from '../engine';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';

export function showGround(): void {
  const stage = GConfig.getLevelData(TData.getStage());
  if (!stage) return;
  const world = GValue.EntityWorld;

  const fadeIn = (atlas: Atlas, seconds: number) => {
    // a stage that has been started shows its own ground
    const hasStageStarted = world.m_gameClick;
    if (!world.isValid || hasStageStarted) return;

    const { mapBg: ground } = world.addEntitySys;
    const sprite = ground.getOrAdd(Sprite);
    Object.assign(sprite, { drawMode: 'tiled', sizeMode: 'fixed', frame: atlas.frame(`bg${stage.bgId}`) });

    const { width, height } = GValue.Size_View;
    Object.assign(ground, { width: width / GValue.MapScale, height: height / GValue.MapScale, opacity: 0 });
    ground.run(act.fadeTo(seconds, 255));
  };

  const loadedAtlas = engine.assets.getLoaded('atlas', stage.wallAtlas);
  if (loadedAtlas) fadeIn(loadedAtlas, 0);
  else GFunc.load_atlas(stage.wallAtlas, (atlas) => fadeIn(atlas, 8 * frameTime));
}
