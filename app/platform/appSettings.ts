import { Linking } from 'react-native';

/** Opens the system's page for this app, where the user gives it rights. Absent where there is no such page. */
export const openAppSettings: (() => void) | undefined = () => void Linking.openSettings();
