/*
 * Lists the buttons of the services, below a button for the workspace's own page where that is
 * wanted. It holds no state: its owner decides whether the list is folded, and the workspace's
 * options pass through to each Service.
 */
import { StyleSheet } from 'react-native';
import { Button } from '@/containers/Button';
import i18n from '@/i18n';
import log from '@/lib/log';
import { openUrl } from '@/platform/links';
import type { LoginService } from '@/store/types';
import { Service, type ServiceOptions } from './Service';
import { BUTTON_HEIGHT, BUTTON_MARGIN, COLLAPSED_SERVICES } from './sizes';

interface ServiceListProps extends ServiceOptions {
	services: readonly LoginService[];
	/**
	 * Cuts the services to COLLAPSED_SERVICES without counting the web button. With that button
	 * LoginServices therefore hands in one fewer when folded: 2 services and the button make 3
	 * rows.
	 */
	collapsed: boolean;
	/** The workspace has services that its administrator keeps off mobile devices; its own page offers them. */
	showLoginOnWebButton: boolean;
}

export function ServiceList({ services, collapsed, showLoginOnWebButton, ...options }: ServiceListProps) {
	return (
		<>
			{showLoginOnWebButton && (
				<Button
					title={i18n.t('Login_on_web')}
					style={styles.webButton}
					onPress={() => void openUrl(`${options.server}/home?loginClient=mobile`).catch(log)}
				/>
			)}
			{(collapsed ? services.slice(0, COLLAPSED_SERVICES) : services).map(service => (
				<Service key={service.name} {...options} service={service} />
			))}
		</>
	);
}

const styles = StyleSheet.create({
	webButton: { minHeight: BUTTON_HEIGHT, marginBottom: BUTTON_MARGIN, paddingVertical: 0 }
});
