export { AvatarContainer as default } from './AvatarContainer';
export { AvatarWithEdit } from './AvatarWithEdit';
