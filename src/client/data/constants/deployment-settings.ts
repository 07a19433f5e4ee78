import { environment } from '@client/data/constants/environment';

/** Settings of a deployment, from the section "ox.appsettings" of "sysconfig.json". */
export interface DeploymentSettings {
  /** Host name of the e-signature service's account server. */
  docuSignDomain: string;
  /** The same for the service's developer accounts. */
  docuSignTrialDomain: string;
  /** OAuth client id at the e-signature service. */
  docuSignClientId: string;
  /** Address of the page with the terms of use. */
  loginEulaLink: string;
  /** What the server expects beside each document of a list that the viewer steps through. */
  DOCUMENT_INFO: string;
  /** User name of the server's own administrator, to whom nobody can hand over work. */
  builtInAdministrator: string;
  /** The scope of the document server at the company's identity provider. */
  zidpScope: string;
  /** Where the support chat leads users whose company has no channel of its own. */
  chatChannelId: string;
}

/** The settings in force: the defaults until `applyDeploymentSettings` has run. */
export const deploymentSettings: DeploymentSettings = {
  docuSignDomain: '',
  docuSignTrialDomain: '',
  docuSignClientId: '',
  loginEulaLink: 'assets/terms.html',
  DOCUMENT_INFO: 'DOCUMENT_INFO',
  builtInAdministrator: '',
  zidpScope: '',
  chatChannelId: '',
};

/**
 * Takes over the texts of the section and, as long as sign-in has set no server address, the
 * default one in `baseUrl`. Call it once at start-up; unknown members are left alone.
 */
export function applyDeploymentSettings(section: unknown): void {
  if (typeof section !== 'object' || section === null) {
    return;
  }
  const values = section as Record<string, unknown>;
  for (const name of Object.keys(deploymentSettings) as (keyof DeploymentSettings)[]) {
    const value = values[name];
    if (typeof value === 'string') {
      deploymentSettings[name] = value;
    }
  }
  if (!environment.baseUrl && typeof values['baseUrl'] === 'string') {
    environment.baseUrl = values['baseUrl'];
  }
}
