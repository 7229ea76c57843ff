import { usePermissions } from '@/services/workspace/usePermissions';

const PERMISSIONS = ['allow-internal-voice-calls', 'allow-external-voice-calls'] as const;

/** Whether the user may call people of the workspace, or telephone numbers. */
export const useMediaCallPermission = (): boolean => usePermissions(PERMISSIONS).includes(true);
