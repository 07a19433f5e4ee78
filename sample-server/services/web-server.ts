import type { Service } from '../operation.ts';

/** The version that this server reports. */
export const serverVersion = '26.2.0.1184';

/** What a client asks before it knows its server. These answers stand alone, without an envelope. */
export const webServer: Service = {
  'BasicInfo/GetWebServerData': {
    needsToken: false,
    run: ({ address, company }) => {
      // The address itself fronts the zones, which stand in folders below it.
      const isZone = company.zones.some((zone) => address.endsWith(zone.path));
      return {
        Proxy: !isZone,
        MoveInProgress: false,
        UpdatedToken: null,
        Version: serverVersion,
        ServerUrl: address,
        ZoneUrl: address,
      };
    },
  },
  'Proxy/GetZonesForUser': {
    needsToken: false,
    run: ({ address, company, request }) =>
      company
        .findUser(request?.username)
        ?.zones.map((name) => company.zones.find((zone) => zone.name === name)!)
        .map((zone) => ({
          WebUrl: address + zone.path,
          DisplayValue: zone.name,
          Description: zone.description,
        })) ?? [],
  },
};
