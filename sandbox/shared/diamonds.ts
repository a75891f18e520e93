/** Made-up data for the popups about diamonds: offers to exchange them, and invited friends. */
import { GConfig } from '../../src/config/GConfig';
import { DiamondExchangeData, InviteData } from '../../src/config/records/upgrades';
import { engine } from '../../src/engine';
import { GNetUp } from '../../src/platform/network/GNetUp';

const exchangeOffers = [
  { id: 1, stage: '1*449', eg1: '5*20000', eg2: '10*45000', eg3: '50*250000', eg4: '100*600000', eg5: '500*4000000' },
  { id: 99_999, stage: '0*0', eg1: '5*15', eg2: '10*35', eg3: '50*200', eg4: '100*450' },
];

export function addExchangeOffers(): void {
  for (const offer of exchangeOffers) {
    const row = new DiamondExchangeData();
    row.loadData(offer);
    GConfig.addDiamondExchangeData(offer.id, row);
  }
}

/** Makes up invited friends; the reward for every third is claimed already. Claims succeed after half a second. */
export function simulateInvitedFriends(count: number): InviteData[] {
  GNetUp.sendInviteReward = (_friend, done) => {
    engine.clock.after(500, done);
  };
  return Array.from({ length: count }, (_, i) =>
    Object.assign(new InviteData(), { nick: `Friend ${i + 1}`, openid: `f${i}`, status: i % 3 === 2 ? 1 : 0 }),
  );
}
