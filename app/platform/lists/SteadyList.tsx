export { FlatList as SteadyList } from 'react-native';
