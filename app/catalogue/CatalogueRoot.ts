import { LiteUI } from '@storybook/react-native-ui-lite';
import { getItem, setItem } from '@/platform/storage/plainKeyValue';
import { hideBootSplash } from '@/platform/window/bootSplash';
import { view } from './view';

/** These cover the catalogue itself, and some can't be closed. The next start has to lead out of them. */
const WITHOUT_WAY_OUT = 'views-screenlockedview--';

const storage = {
	getItem,
	/** Among others, the story that was shown last. */
	setItem: async (key: string, value: string) => {
		if (!value.startsWith(WITHOUT_WAY_OUT)) await setItem(key, value);
	}
};

export const CatalogueRoot = view.getStorybookUI({
	storage,
	CustomUIComponent: LiteUI,
	theme: { brand: { title: 'Sorvel' } }
});
hideBootSplash();
