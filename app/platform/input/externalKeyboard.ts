import { requireOptionalNativeModule } from 'expo';

/** Our own module in `modules/hardware-keyboard`: the system tells this to native code alone. */
const hardwareKeyboard = requireOptionalNativeModule<{ isAttached(): boolean }>('HardwareKeyboard');

/** Whether a hardware keyboard is attached now. An app shell without our module counts as having none. */
export function isExternalKeyboardConnected(): boolean {
	return hardwareKeyboard?.isAttached() ?? false;
}

/** Whether the user goes from control to control by keyboard. */
export const isKeyboardInUse = isExternalKeyboardConnected;
