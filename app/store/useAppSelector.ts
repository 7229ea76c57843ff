import { useSelector } from 'react-redux';
import type { RootState } from './rootReducer';

/** A selector that builds a new record on every call needs an equality test, such as `shallowEqual`. */
export const useAppSelector = useSelector.withTypes<RootState>();
