import { Fragment, useState } from 'react';
import { hideActionSheetRef } from '@/containers/ActionSheet';
import type { IconName } from '@/containers/CustomIcon';
import * as List from '@/containers/List';
import { SwitchRow } from '@/containers/SwitchRow';
import type { MessageKey } from '@/i18n';
import type { DirectoryType } from './useDirectorySearch';

const TYPES: readonly (readonly [DirectoryType, MessageKey, IconName])[] = [
	['channels', 'Channels', 'channel-public'],
	['users', 'Users', 'user'],
	['teams', 'Teams', 'teams']
];

interface DirectoryOptionsProps {
	type: DirectoryType;
	globalUsers: boolean;
	/** The workspace is connected with others, whose people can be found too. */
	isFederationEnabled: boolean;
	changeType: (type: DirectoryType) => void;
	toggleWorkspace: () => void;
}

/**
 * What the directory shows, as the content of a sheet. The sheet keeps what it was opened with, so the switch has a state
 * of its own.
 */
export function DirectoryOptions(props: DirectoryOptionsProps) {
	const { type, isFederationEnabled, changeType, toggleWorkspace } = props;
	const [globalUsers, setGlobalUsers] = useState(props.globalUsers);
	const toggle = () => {
		setGlobalUsers(!globalUsers);
		toggleWorkspace();
	};
	return (
		<List.Container>
			<List.Separator />
			{TYPES.map(([value, title, icon]) => (
				<Fragment key={value}>
					<List.Radio
						title={title}
						left={() => <List.Icon name={icon} size={22} />}
						isSelected={value === type}
						onPress={() => {
							changeType(value);
							hideActionSheetRef();
						}}
						testID={`directory-switch-${value}`}
					/>
					<List.Separator />
				</Fragment>
			))}
			{isFederationEnabled && (
				<>
					<SwitchRow
						title='Search_global_users'
						value={globalUsers}
						onChange={toggle}
						switchTestID='directory-switch-global-users'
					/>
					<List.Info info='Search_global_users_description' />
				</>
			)}
		</List.Container>
	);
}
