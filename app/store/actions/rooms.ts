import { ROOMS } from '../actionTypes';

/** `allData` asks for everything, whenever the last sync was. */
export const roomsRequest = (params: { readonly allData: boolean } = { allData: false }) => ({
	type: ROOMS.REQUEST,
	params
});

export const roomsSuccess = () => ({ type: ROOMS.SUCCESS });

export const roomsFailure = (err: unknown) => ({ type: ROOMS.FAILURE, err });

export const roomsRefresh = () => ({ type: ROOMS.REFRESH });
