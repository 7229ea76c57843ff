export { formatStatusExpiry } from './formatStatusExpiry';
export { Status } from './Status';
export { StatusContainer } from './StatusContainer';
export { StatusRows } from './StatusRows';
