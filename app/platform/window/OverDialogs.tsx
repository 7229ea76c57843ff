import type { ReactNode } from 'react';

/** The device shows its own dialogs above all of the app, and tells of what is urgent by itself. */
export const OverDialogs = ({ children }: { children: ReactNode }): ReactNode => children;
