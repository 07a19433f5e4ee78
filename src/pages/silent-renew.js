// The provider has opened this page in a hidden frame; the page around it waits for the answer.
oidc.Log?.setLogger(console);
new oidc.UserManager({ authority: '', client_id: '', redirect_uri: '' })
  .signinSilentCallback()
  .catch((error) => console.error(error));
