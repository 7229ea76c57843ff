import { usePermissions } from '@/services/workspace/usePermissions';
import { CALL_PERMISSIONS } from '@/store/permissionNames';

/** Whether the user may call people of the workspace, or telephone numbers. */
export const useMediaCallPermission = (): boolean => usePermissions(CALL_PERMISSIONS).includes(true);
