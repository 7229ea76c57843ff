import { LiteUI } from '@storybook/react-native-ui-lite';
import { getItem, setItem } from '@/platform/storage/plainKeyValue';
import { hideBootSplash } from '@/platform/window/bootSplash';
import { view } from './view';

export const CatalogueRoot = view.getStorybookUI({ storage: { getItem, setItem }, CustomUIComponent: LiteUI });
hideBootSplash();
