import type { LoadingView } from './loading_view';

/** What one step of the launch hands to the next. */
export interface LaunchContext {
  /** False ends the launch. */
  readonly success: boolean;
  /** The number of the step that has run, from 1. */
  readonly stepIdx: number;
  /** The host begins the client anew by itself: nothing more is to be done or shown. */
  readonly restarting?: boolean;
  readonly args?: { loadingView?: LoadingView | null };
}

export interface LaunchStep {
  readonly name: string;
  /** Gets the context of the step before, with its own number. An error counts as a failure. */
  execute(context: LaunchContext): Promise<LaunchContext>;
}
