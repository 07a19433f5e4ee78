import { provideHttpClient } from '@angular/common/http';
import { provideZoneChangeDetection } from '@angular/core';
import type { ApplicationConfig } from '@angular/core';
import { provideRouter, withHashLocation } from '@angular/router';
import type { Routes } from '@angular/router';
import { providePlatform } from '@platform/app/provide-platform';

const routes: Routes = [
  { path: '', loadComponent: () => import('./start-page').then((file) => file.StartPage) },
];

export const appConfig: ApplicationConfig = {
  providers: [
    provideZoneChangeDetection(),
    provideHttpClient(),
    provideRouter(routes, withHashLocation()),
    providePlatform(),
  ],
};
