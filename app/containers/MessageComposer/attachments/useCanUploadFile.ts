import { usePermissions } from '@/services/workspace/usePermissions';
import { useAppSelector } from '@/store/useAppSelector';

const UPLOADING = ['mobile-upload-file'] as const;

/** Whether the user may send files into the room. A workspace that doesn't limit it lets everybody. */
export function useCanUploadFile(rid?: string): boolean {
	const isLimited = useAppSelector(({ permissions }) => !!permissions['mobile-upload-file']?.length);
	const [isPermitted = false] = usePermissions(UPLOADING, rid);
	return !isLimited || isPermitted;
}
