// The answer to a sign-in stands behind the "?" or "#", for the client's page to read. In a frame,
// the sign-in library around it does.
if (window.top === window) {
  location.replace(location.href.replace('/azuread-redirect.html', '/'));
}
