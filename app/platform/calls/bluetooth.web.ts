/** Browsers play on whatever the system has chosen. */
export async function askForBluetooth(): Promise<void> {}
