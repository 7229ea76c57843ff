import additions from './additions/en.json';
import catalogue from './catalogues/en.json';

/** The texts of `additions` have come later than the catalogues, whose keys stay as they are. */
export const english = { ...catalogue, ...additions };
