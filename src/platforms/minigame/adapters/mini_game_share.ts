import { miniGameHost, type ShareAdapter, type ShareRecord } from '../../../engine/host';

/** Sharing as WeChat and QQ have it. */
export abstract class MiniGameShare implements ShareAdapter {
  async init(): Promise<void> {}

  abstract enableShareMenu(title: string, imageUrl: string, query: string): Promise<void>;

  /** Ends whatever the player has done. */
  async share({ message, imgUrl, query }: ShareRecord): Promise<void> {
    const host = miniGameHost();
    host.showShareMenu({ withShareTicket: true });
    await host.shareAppMessage({ title: message, imageUrl: imgUrl, query });
  }
}
