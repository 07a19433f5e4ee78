import { HttpContextToken } from '@angular/common/http';

/** Marks a request whose body is a bare secret and must not be logged. */
export const SECRET_BODY = new HttpContextToken(() => false);
