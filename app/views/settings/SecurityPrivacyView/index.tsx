/*
 * Lays out the rows for encryption, screen lock and reports in two sections. It keeps no state:
 * each row brings its own press handling and the separator below it, which is why a section adds
 * only the line at its top.
 */
import { useTitle } from '@/containers/Header/useTitle';
import * as List from '@/containers/List';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import i18n from '@/i18n';
import { events } from '@/lib/log';
import { useAppSelector } from '@/store/useAppSelector';
import { ScreenRow } from '../ScreenRow';
import { ReportRow } from './ReportRow';
import { ScreenLockRow } from './ScreenLockRow';

export function SecurityPrivacyView() {
	// While the workspace has this setting off or has not told it, the encryption row is left out
	// with its separator.
	const hasEncryption = useAppSelector(({ settings }) => settings.E2E_Enable);
	useTitle(i18n.t('Security_and_privacy'));
	return (
		<SafeAreaContainer testID='security-privacy-view'>
			<List.Container testID='security-privacy-view-list'>
				<List.Section>
					<List.Separator />
					{hasEncryption && (
						<ScreenRow
							title='E2E_Encryption'
							screen='E2EEncryptionSecurityView'
							event={events.SP_GO_E2EENCRYPTIONSECURITY}
							testID='security-privacy-view-e2e-encryption'
						/>
					)}
					<ScreenLockRow />
				</List.Section>
				<List.Section>
					<List.Separator />
					<ReportRow kind='analytics' />
					<ReportRow kind='crashes' />
					<List.Info info='Crash_report_disclaimer' />
				</List.Section>
			</List.Container>
		</SafeAreaContainer>
	);
}
