/** The screens and trees that the navigators show. What isn't part of this version yet shows an empty screen. */
import { EmptyScreen } from './EmptyScreen';

export { LoginView } from '@/views/LoginView';
export { NewServerView } from '@/views/NewServerView';
export { WorkspaceView } from '@/views/WorkspaceView';
export const ForgotPasswordView = EmptyScreen;
export const SendEmailConfirmationView = EmptyScreen;
export const RegisterView = EmptyScreen;
export const LegalView = EmptyScreen;
export const AuthenticationWebView = EmptyScreen;
export const SetUsernameView = EmptyScreen;
export { InsideStack } from './InsideStack';
export { MasterDetailStack } from './MasterDetailStack';
export const ShareExtensionStack = EmptyScreen;
