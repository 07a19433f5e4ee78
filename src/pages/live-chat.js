/**
 * Opens a vendor's chat: the site configuration names the script and style sheet, the query string
 * brings the user's details. A failure at any step of `startChat` reaches the catch at the end,
 * which replaces the page's content with one of these texts.
 */
const unavailable = {
  en: 'The live chat is not available. Please write to the support team by “Email Support”.',
  es: 'El chat en vivo no está disponible. Escriba al equipo de soporte por correo electrónico.',
  fr: 'Le clavardage en direct n’est pas disponible. Écrivez au soutien par courriel.',
};

function loadScript(address) {
  return new Promise((resolve, reject) => {
    const script = document.createElement('script');
    script.src = address;
    script.onload = resolve;
    script.onerror = reject;
    document.head.append(script);
  });
}

/**
 * Starts the chat of the vendor whose files the site's "sysconfig.json" names, in its section
 * "ox.appsettings".
 */
async function startChat() {
  const config = await (await fetch('../../sysconfig.json')).json();
  const { chatLoader, chatStyleSheet, chatLanguage, chatAppletLanguage } = config['ox.appsettings'];
  const parameters = new URLSearchParams(location.search);
  // Without a `data` parameter this parses null and the destructuring throws, so the user gets the
  // message instead of a chat.
  const { Channel, CompanyName, Prefix, UserName } = JSON.parse(parameters.get('data'));
  // Awaited because `window.supportChat` is used right after it.
  await loadScript(chatLoader);
  window.supportChat.start({
    container: 'ICContainer',
    styleSheet: chatStyleSheet,
    chatLanguage,
    appletLanguage: chatAppletLanguage,
    entryId: Channel,
    name: UserName,
    comment1: CompanyName,
    comment2: Prefix,
    comment3: parameters.get('title'),
  });
}

startChat().catch((error) => {
  console.error(error);
  // "fr-CA" gives "fr"; "de-DE" gives "de", which has no text here, so the English one is shown.
  const language = navigator.language.slice(0, 2);
  const text = document.createElement('p');
  text.className = 'unavailable';
  text.textContent = unavailable[language] ?? unavailable.en;
  document.body.replaceChildren(text);
});
