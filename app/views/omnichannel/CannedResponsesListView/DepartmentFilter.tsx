/*
 * Lists the filters as rows, marks the current one with a check and reports the id of the row that
 * is pressed. It keeps no choice of its own: the caller holds it and closes the sheet.
 */
import { FlatList } from 'react-native';
import * as List from '@/containers/List';
import type { Filter } from './useFilters';

/**
 * Also limits the list to 5 * 44 = 220 in height, separators included; beyond that it scrolls.
 */
export const ROW_HEIGHT = 44;

interface DepartmentFilterProps {
	departments: readonly Filter[];
	/** By its id. */
	currentDepartment: string;
	onDepartmentSelected: (id: string) => void;
}

/** Stands in a sheet. */
export function DepartmentFilter({ departments, currentDepartment, onDepartmentSelected }: DepartmentFilterProps) {
	return (
		<FlatList
			data={departments}
			keyExtractor={({ _id }) => _id}
			renderItem={({ item: { _id, name } }) => (
				<List.Item
					title={name}
					translateTitle={false}
					heightContainer={ROW_HEIGHT}
					right={_id === currentDepartment ? () => <List.Icon name='check' /> : undefined}
					additionalAccessibilityLabel={_id === currentDepartment}
					additionalAccessibilityLabelCheck
					onPress={() => onDepartmentSelected(_id)}
					testID={`department-filter-${_id}`}
				/>
			)}
			ItemSeparatorComponent={List.Separator}
			style={{ maxHeight: 5 * ROW_HEIGHT }}
			keyboardShouldPersistTaps='always'
		/>
	);
}
