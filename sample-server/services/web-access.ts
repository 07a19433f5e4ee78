import type { Company } from '../company/company.ts';
import type { Call, Service } from '../operation.ts';
import type { ServedFile } from './files.ts';

/** Pages of other origins call the services, and ask first whether they may. */
const allowOthers = {
  'access-control-allow-origin': '*',
  'access-control-allow-headers': 'content-type, soapaction',
};
const session = { AppServerURL: 'https://erp.example', CompanyID: 'AF', PlantID: 'Main' };
const menus: Record<string, string> = { Orders: 'menu?name=Orders' };

/** The companies whose users have a session at the site. */
const openSessions = new WeakSet<Company>();

function sessionElement(): string {
  return `<SessionInfo>${JSON.stringify({ SessionInfo: session })}</SessionInfo>`;
}

const methods: Record<string, (read: (name: string) => string, call: Call) => string> = {
  IsThereAnActiveSession: (_read, { company }) =>
    openSessions.has(company) ? sessionElement() : '',
  LogInWithToken: (read, { company }) => {
    if (!read('userId') || !read('token')) return '';
    openSessions.add(company);
    return sessionElement();
  },
  GetUrlForMenuID: (read) =>
    `<GetUrlForMenuIDResult>${menus[read('menuID')] ?? ''}</GetUrlForMenuIDResult>`,
};

/** A service of the site, which knows the given methods. */
function service(...names: string[]) {
  return {
    needsToken: false as const,
    run(call: Call): ServedFile {
      const text: string = call.request ?? '';
      const name = names.find((method) => text.includes(`<soap:Body><${method} `));
      const read = (field: string) => new RegExp(`<${field}>([^<]*)<`).exec(text)?.[1] ?? '';
      const content = name
        ? `<answer><${name}Response>${methods[name](read, call)}</${name}Response></answer>`
        : '';
      return { type: 'text/xml', content, status: text && !name ? 500 : 200, headers: allowOthers };
    },
  };
}

/** A stand-in for the ERP web-access site, whose menus other applications launch. */
export const webAccessSite: Service = {
  'web-access/lib_SessionImplService.asmx': service('IsThereAnActiveSession'),
  'web-access/lib_LogOnImplService.asmx': service('LogInWithToken'),
  'web-access/lib_CommonImplService.asmx': service('GetUrlForMenuID'),
  'web-access/menu': {
    needsToken: false,
    run: (): ServedFile => ({ type: 'text/html', content: '<title>Orders</title>' }),
  },
};
