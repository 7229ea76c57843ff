import * as List from '@/containers/List';
import { useOpenScreen } from '@/helpers/useOpenScreen';
import type { MessageKey } from '@/i18n';
import type { EventName } from '@/lib/events';
import { logEvent } from '@/lib/log';
import type { AppParams, ScreenName } from '@/lib/navigation/screens';

/** The screens that are opened with nothing but their name. */
type PlainScreen = { [Name in ScreenName]: undefined extends AppParams[Name] ? Name : never }[ScreenName];

interface ScreenRowProps {
	title: MessageKey;
	icon?: List.IconProps['name'];
	screen: PlainScreen;
	event?: EventName;
	testID?: string;
}

/** A row that leads to a further screen, with the line below it. Nothing where the app has no such screen. */
export function ScreenRow({ title, icon, screen, event, testID }: ScreenRowProps) {
	const open: ((params?: undefined) => void) | undefined = useOpenScreen(screen);
	if (!open) return null;
	return (
		<>
			<List.Item
				title={title}
				left={icon && (() => <List.Icon name={icon} />)}
				showActionIndicator
				onPress={() => {
					logEvent(event);
					open();
				}}
				testID={testID}
			/>
			<List.Separator />
		</>
	);
}
