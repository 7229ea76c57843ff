import { useTitle } from '@/containers/Header/useTitle';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import i18n, { LANGUAGES } from '@/i18n';
import { changeLanguage } from '@/services/session/changeLanguage';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { Choices } from '../Choices';

export function LanguageView() {
	const language = useAppSelector(state => getUserSelector(state).language);
	useTitle(i18n.t('Change_Language'));

	const choose = (value: string) => {
		// The app speaks another one than the record says where there is none, or where its texts couldn't be had.
		if (value !== language || value !== i18n.locale) void changeLanguage(value);
	};
	return (
		<SafeAreaContainer testID='language-view'>
			<List.Container>
				<Choices options={LANGUAGES} selected={i18n.locale} onChoose={choose} testID='language-view' />
			</List.Container>
		</SafeAreaContainer>
	);
}
