import type { CoverableProps } from './coverableTypes';

/** A page keeps the focus in what lies above by itself. */
export const Coverable = ({ children }: CoverableProps) => children;
