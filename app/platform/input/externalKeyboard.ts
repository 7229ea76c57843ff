import { findNativeModule } from '../nativeModule';

/** Our own module in `modules/external-input`: the system tells this to native code alone. */
const externalInput = findNativeModule<{ isExternalKeyboardConnected?(): unknown }>('ExternalInput');

/** Whether a hardware keyboard is attached now. An app shell without our module counts as having none. */
export const isExternalKeyboardConnected = (): boolean => Boolean(externalInput?.isExternalKeyboardConnected?.());

/** Whether the user goes from control to control by keyboard. */
export const isKeyboardInUse = isExternalKeyboardConnected;
