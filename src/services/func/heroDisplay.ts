/** Functions that hide or show the hero, change its look, move it to another screen and back, and the like. */
import type { EntityEnemy } from '../../battle/enemy/EntityEnemy';
import { GValue } from '../../common/GValue';
import { changeParent } from '../../common/screen';
import { type Node, Sprite } from '../../engine';
import { TData } from '../../save/TData';
import { changeAtlasSprite } from './loading';

const hero = () => GValue.EntityWorld?.player;

export function setPlayerVisible(visible: boolean): void {
  const player = hero();
  if (!player) return;

  const opacity = visible ? 255 : 0;
  player.node.opacity = opacity;
  if (player.shadow) player.shadow.opacity = opacity;
  for (const holder of player.ringHolders()) {
    holder.node.opacity = opacity;
    holder.setShadowOpacity(opacity);
  }
}

/** Gives the hero the look that belongs to a second weapon; 0 is the look without one. */
export function changePlayerSkin(weapon: number): void {
  const player = hero();
  if (!player) return;
  changeAtlasSprite(GValue.Atlas_Game, player.skinSpr, `h${weapon}`);
  changeAtlasSprite(GValue.Atlas_Shadow, player.shadow?.get(Sprite), `sh_${weapon}`);
}
export function changePlayerSubWeapon(weapon: number): void {
  hero()?.followPlayerIn?.setWeapon(weapon);
}
export function changePlayerTheme(weapon: number): void {
  changePlayerSkin(weapon);
  changePlayerSubWeapon(weapon);
}
/** Gives the hero's knives the image of the main weapon. `force`: even if its `imageId` is unchanged. */
export function changePlayerMainWeapon(force = false): void {
  hero()?.changeMainWeaponSkin(force);
}

/** Moves the hero, its knife rings and its second weapon into another node. Their positions on the screen stay. */
export function changePlayerParentToUI(ui: Node): void {
  const { node, followPlayerOut, followPlayerIn, followPlayerEdge, followPlayerSide } = GValue.EntityWorld.player;
  for (const part of [followPlayerOut, followPlayerIn, { node }, followPlayerEdge, followPlayerSide])
    if (part) changeParent(part.node, ui);
}
export function changePlayerParentToMap(): void {
  const { player, addEntitySys } = GValue.EntityWorld;
  changeParent(player.node, addEntitySys.playerNode);
  for (const holder of player.ringHolders()) changeParent(holder.node, addEntitySys.weaponNode);
}
/** These two move an ally of the home screen to the battle, where the ally flies off. */
export const changeFriend2ParentToMap = (node: Node) => changeParent(node, GValue.EntityWorld.addEntitySys.playerNode);
export const changeFriend3ParentToMap = changeFriend2ParentToMap;

export function changeKnifeEnemyParentToUI(boss: EntityEnemy | null, ui: Node | null): void {
  if (!boss || !ui) return;
  changeParent(boss.node, ui);
  if (boss.followWeapon) changeParent(boss.followWeapon.node, ui);
}
export const changeKnifeEnemyParentToMap = (boss: EntityEnemy | null) =>
  changeKnifeEnemyParentToUI(boss, GValue.EntityWorld.addEntitySys.enemyNode);

export const isHaveFriend2 = () => TData.getHasFriend();
export const isHaveFriend3 = () => TData.getHasFriend3();

/** Gives the player the edge ring for good, and shows it on the hero at once. */
export function addPlayerEdgeKnife(): void {
  TData.addEdgeKnife();
  GValue.EntityWorld.addEntitySys.addPlayerFollowEdge();
  GValue.HomeUI?.refreshListMain();
  const force = true; // the knives' `imageId` is unchanged, but with an edge ring they look different
  changePlayerMainWeapon(force);
}
export function addPlayerSideKnife(): void {
  TData.addSideKnife();
  GValue.EntityWorld.addEntitySys.addPlayerFollowSide();
  GValue.HomeUI?.refreshListMain();
  changePlayerMainWeapon(true);
}
