/** The screens and trees that the navigators show. What isn't part of this version yet shows an empty screen. */
import { EmptyScreen } from './EmptyScreen';

export { NewServerView } from '@/views/NewServerView';
export { WorkspaceView } from '@/views/WorkspaceView';
export { LoginView } from '@/views/LoginView';
export const ForgotPasswordView = EmptyScreen;
export const SendEmailConfirmationView = EmptyScreen;
export const RegisterView = EmptyScreen;
export const LegalView = EmptyScreen;
export const AuthenticationWebView = EmptyScreen;
export const SetUsernameView = EmptyScreen;
export const InsideStack = EmptyScreen;
export const MasterDetailStack = EmptyScreen;
export const ShareExtensionStack = EmptyScreen;
