/**
 * What apps and the client tell each other, as it is meant to be. The client itself reads `../pieces.ts` and
 * `../interactions.ts`, which take more: these guards are for whoever tries out an app, and nothing here uses them yet.
 */
export * from './serverInteractions';
export * from './userInteractions';
export { isBannerView, isContextualBarView, isModalView, isView } from './views';
