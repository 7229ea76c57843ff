/*
 * Draws a tag that marks the room as managed, an explanation, and then each attribute's key with
 * its values as tags. Without attributes nothing is drawn, not even the separator, so a caller can
 * place it without a check of its own.
 */
import { StyleSheet, Text, View } from 'react-native';
import * as List from '@/containers/List';
import type { AccessAttribute } from '@/database/models/values';
import i18n from '@/i18n';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { ItemLabel, RoomInfoTag, RoomInfoTagContainer } from './items';

interface RoomInfoABACProps {
	/**
	 * Attribute keys, and the values within one attribute, also serve as React keys, so they have
	 * to be unique there.
	 */
	abacAttributes?: readonly AccessAttribute[] | null;
	teamMain?: boolean | null;
}

/** Says what people must have to be let into the room, when it is run by that. */
export function RoomInfoABAC({ abacAttributes, teamMain }: RoomInfoABACProps) {
	// Hooks have to run in the same order at every render, so this one stands before the early
	// return.
	const { colors } = useTheme();
	if (!abacAttributes?.length) return null;
	const text = [styles.text, { color: colors.fontDefault }];
	return (
		<>
			<List.Separator />
			<View style={styles.block}>
				<RoomInfoTagContainer>
					<RoomInfoTag name={i18n.t('ABAC_managed')} icon={teamMain ? 'team-shield' : 'hash-shield'} />
				</RoomInfoTagContainer>
				<Text style={text}>{i18n.t('ABAC_managed_description')}</Text>
				<ItemLabel label={i18n.t('ABAC_room_attributes')} />
				{abacAttributes.map(({ key, values }) => (
					<View key={key} style={styles.attribute}>
						<Text style={text}>{key}</Text>
						<RoomInfoTagContainer>
							{values.map(value => (
								<RoomInfoTag key={value} name={value} />
							))}
						</RoomInfoTagContainer>
					</View>
				))}
			</View>
		</>
	);
}

const styles = StyleSheet.create({
	block: { padding: 16, gap: 16 },
	attribute: { gap: 8 },
	text: { ...sharedStyles.textRegular, fontSize: 14 }
});
