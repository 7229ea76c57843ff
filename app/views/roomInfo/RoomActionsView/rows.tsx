/** The rows of the screen: one that does something, and one that leads to another screen. */
import type { CustomIconProps } from '@/containers/CustomIcon';
import * as List from '@/containers/List';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import type { MessageKey } from '@/i18n';
import { events, logEvent } from '@/lib/log';
import type { ParamsOf, ScreenName } from '@/lib/navigation/screens';
import { useTheme } from '@/theme/ThemeContext';

interface RowProps {
	title: MessageKey;
	/** Comes translated. */
	subtitle?: string;
	icon: CustomIconProps['name'];
	/** What can't be taken back is drawn in the colour of danger. */
	isDanger?: boolean;
	leadsOn?: boolean;
	disabled?: boolean;
	testID?: string;
}

export function ActionRow({
	title,
	subtitle,
	icon,
	isDanger = false,
	leadsOn = true,
	disabled,
	onPress,
	testID
}: RowProps & { onPress: () => void }) {
	const { colors } = useTheme();
	const color = isDanger ? colors.fontDanger : undefined;
	return (
		<>
			<List.Item
				title={title}
				subtitle={subtitle}
				translateSubtitle={false}
				color={color}
				left={() => <List.Icon name={icon} color={color} />}
				showActionIndicator={leadsOn}
				disabled={disabled}
				onPress={() => onPress()}
				testID={testID}
			/>
			<List.Separator />
		</>
	);
}

interface ScreenRowProps<Name extends ScreenName> extends RowProps {
	screen: Name;
	params: ParamsOf<Name>[0];
}

/** Isn't there when the app has no such screen. */
export function ScreenRow<Name extends ScreenName>({ screen, params, ...row }: ScreenRowProps<Name>) {
	const open = useOpenScreen(screen);
	if (!open) return null;
	const press = () => {
		const list = params && 'name' in params ? params.name : '';
		const event = events[`RA_GO_${screen.replace('View', '')}${list}`.toUpperCase() as keyof typeof events];
		if (event) logEvent(event);
		open(...([params] as ParamsOf<Name>));
	};
	return <ActionRow {...row} onPress={press} />;
}
