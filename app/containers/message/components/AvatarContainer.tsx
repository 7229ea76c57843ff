import type { ReactNode } from 'react';
import { Box } from '@/platform/elements/Box';
import { useResponsiveLayout } from '@/theme/responsiveLayout';

export const AVATAR_SIZE = 36;

/** The column before the content of every row; a small picture in it stands next to the content. */
export function AvatarContainer({ children }: { children?: ReactNode }) {
	const { fontScaleLimited } = useResponsiveLayout();
	return <Box style={{ width: AVATAR_SIZE * fontScaleLimited, alignItems: 'flex-end' }}>{children}</Box>;
}
