import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useResponsiveLayout } from '@/theme/responsiveLayout';

export const AVATAR_SIZE = 36;

/** The column before the content of every row; a small picture in it stands next to the content. */
export function AvatarContainer({ children }: { children?: ReactNode }) {
	const { fontScaleLimited } = useResponsiveLayout();
	return <View style={{ width: AVATAR_SIZE * fontScaleLimited, alignItems: 'flex-end' }}>{children}</View>;
}
