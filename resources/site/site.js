// What all pages share: talking to the app and to the site, and the things that lie above a page.
//
// A page tells the app something by navigating to "mokura://name?argument=value". The app answers by writing a value
// into one of the hidden elements below and clicking it, or by calling a function of the window.

// These come with later versions of the app.
export const offered = {ar: true, qr: true, scanner: true, scenes: ['LetterTracing', 'TreasureHunt', 'ARCollector', 'LandingPage']};

export const icon = name => `<svg class="icon" viewBox="0 0 24 24">${icons[name]}</svg>`;
const icons = {
  plus: '<path d="M12 5V19M5 12H19"/>',
  check: '<path d="M5 12.5 10 17.5 19.5 7"/>',
  back: '<path d="M20 12H4.5M11 5.5 4.5 12 11 18.5"/>',
  more: '<path d="M12 5.5V5.5M12 12V12M12 18.5V18.5" stroke-width="3"/>',
  play: '<path d="M8 5.5 18.5 12 8 18.5Z" fill="currentColor"/>',
  edit: '<path d="M4.5 19.5 5.5 15.2 15.8 4.9 19.1 8.2 8.8 18.5ZM13.3 7.4 16.6 10.7"/>',
  rename: '<path d="M5 7.5V5H19V7.5M12 5V19M9 19H15"/>',
  delete: '<path d="M4.5 7H19.5M9.5 7V4.5H14.5V7M6.5 7 7.3 19.5H16.7L17.5 7M10.3 10.8 10.5 16M13.7 10.8 13.5 16"/>',
  download: '<path d="M12 4V15M7 10.5 12 15.5 17 10.5M5 19.5H19"/>',
  link: '<path d="M10 14 14 10M11 7.5 13.5 5C17 1.8 22.2 7 19 10.5L16.5 13M13 16.5 10.5 19C7 22.2 1.8 17 5 13.5L7.5 11"/>',
  settings: '<circle cx="15" cy="7" r="2.5"/><circle cx="9" cy="17" r="2.5"/><path d="M4 7H12.5M17.5 7H20M4 17H6.5M11.5 17H20"/>',
  user: '<circle cx="12" cy="8.5" r="3.8"/><path d="M4.5 20C5 16 8 14.8 12 14.8S19 16 19.5 20"/>',
  users: '<circle cx="9" cy="8.5" r="3.5"/><path d="M2.5 19.5C3 16 5.5 14.8 9 14.8S15 16 15.5 19.5M15.5 5.3A3.5 3.5 0 0 1 15.5 11.7M18 15.2C20 15.8 21.2 17.2 21.5 19.5"/>',
  lock: '<rect x="5" y="10.5" width="14" height="9.5" rx="2"/><path d="M8 10.5V8A4 4 0 0 1 16 8V10.5M12 14V16.5"/>',
  cube: '<path d="M12 3 20 7.5V16.5L12 21 4 16.5V7.5ZM4 7.5 12 12 20 7.5M12 12V21"/>',
  qr: '<rect x="4" y="4" width="6" height="6" rx="1"/><rect x="14" y="4" width="6" height="6" rx="1"/><rect x="4" y="14" width="6" height="6" rx="1"/><path d="M14 14H16.5V16.5M20 14V16.5M14 20H16.5M20 20V20"/>',
  picture: '<rect x="3.5" y="5" width="17" height="14" rx="2"/><circle cx="8.5" cy="9.8" r="1.4"/><path d="M4 17 9.5 12.8 12.5 15 16 11.5 20.3 15"/>',
};

// Text from users, for use in HTML.
export const safe = text => String(text).replace(/[&<>"']/g, sign => `&#${sign.charCodeAt(0)};`);
export const find = id => document.getElementById(id);

// --- To the app

// From a frame: a navigation of the page itself would end the one that has just begun, such as to the next page.
export function tell(name, args = {}) {
  const query = Object.entries(args).map(([key, value]) => `${key}=${encodeURIComponent(value)}`).join('&');
  const frame = Object.assign(document.createElement('iframe'), {hidden: true, src: `mokura://${name}${query && '?' + query}`});
  document.body.append(frame);
  frame.remove();
}

// --- To the site

class Refusal extends Error {}  // with a sentence for people
const generalRefusal = 'That didn\'t work. Please try again.';

// The browser can lose the key to this site. It has it again before each page, also before one in a frame.
const renewKey = () => new Promise(done => {
  const frame = Object.assign(document.createElement('iframe'), {hidden: true, src: '/assets/site.css'});
  frame.onload = () => { frame.remove(); done(); };
  document.body.append(frame);
});

export async function ask(address, body) {
  const isFile = body instanceof Blob;
  const send = () => fetch('/site/' + address, body && {method: 'POST', body: isFile ? body : JSON.stringify(body)})
    .catch(() => { throw new Refusal('Mokura doesn\'t answer just now. Please try again.'); });
  let answer = await send();
  if (answer.status === 403) answer = await renewKey().then(send);
  const content = await answer.json();
  if (!answer.ok) throw new Refusal(content.details ?? generalRefusal);
  return content;
}

export let account = null;

export async function readAccount() {
  const {current, token, all} = await ask('account');
  account = current;
  slots['get-uid'].answer = current?.id ?? '';
  slots['get-token'].answer = slots['floating-button'].answer = token;
  return {all, token};
}

// Says so, as long as the app can't use the folder of the projects. `refresh` shows them and calls this again.
let nextLook;
export async function showProblem(refresh) {
  const {problem} = await ask('problem');
  if (!problem && find('problem').textContent) return location.reload();  // the accounts are there again, too
  clearTimeout(nextLook);
  if (problem) nextLook = setTimeout(refresh, 5000);
  await draw(find('problem'), safe(problem));
}

export const tellUser = () =>
  tell('pwauid', account ? {uid: account.id, name: account.name, pic: account.picture} : {uid: ''});

// `show` reads the account: another window may have chosen another one.
export async function meetUser(show) {
  const before = account?.id;
  await show();
  if (account?.id !== before) tellUser();
}

// --- From the app: hidden elements that it writes and clicks, or clicks and reads

const slots = {};
const addSlot = (id, taken) => {
  const slot = slots[id] = Object.assign(document.createElement('input'), {id, hidden: true});
  slot.addEventListener('click', () => { slot.answer === undefined ? taken?.(slot.value) : slot.value = slot.answer; });
  document.body.append(slot);
};
export const onValue = (id, taken) => addSlot(id, taken);

['info', 'floating-ads'].forEach(id => addSlot(id));
['get-uid', 'get-token', 'floating-button'].forEach(id => { addSlot(id); slots[id].answer = ''; });
addSlot('loading-panel', () => wait(true));
addSlot('invalid-access-token', () => notify('Please choose your account again.'));
addSlot('sendSplitData', takeThumbnail());

// A picture that was taken in the editor comes in pieces of Base64.
function takeThumbnail() {
  let id, pieces;
  return async value => {
    if (value.startsWith('startsenddata_')) {
      [id, pieces] = [value.slice('startsenddata_'.length), ''];
    } else if (value !== 'endsenddata') {
      pieces += value;
    } else {
      const bytes = Uint8Array.from(atob(pieces), sign => sign.charCodeAt(0));
      await ask('thumbnail/' + encodeURIComponent(id), new Blob([bytes]));
    }
  };
}

// The app ends it after each look at a page outside, whether or not this one fills the screen.
const exitFullscreen = Document.prototype.exitFullscreen;
document.exitFullscreen = () => exitFullscreen?.call(document).catch(() => {});

Object.assign(window, {
  setQuality: level => { document.documentElement.dataset.quality = level; },
  recalculateScreen: () => dispatchEvent(new Event('resize')),
  stopMainLoader: () => wait(false),
  startProgressLoader: (text = 'One moment …') => show('progress', text),
  stopProgressLoader: () => document.querySelector('.progress')?.remove(),
});

// The user comes back to this page: from a screen, as the app says, from a page that followed it or another window.
const returns = [];
export const onReturn = action => returns.push(action);
const comeBack = () => returns.forEach(action => action());
Object.defineProperty(window, 'isFocus', {set: isFocus => { if (isFocus) comeBack(); }});
addEventListener('pageshow', ({persisted}) => { if (persisted) comeBack(); });
addEventListener('focus', comeBack);

// A press that ends on something else than it began on is no click. The one that brings the window to the front comes
// while the page is drawn anew.
let isPressed = false;
addEventListener('pointerdown', () => { isPressed = true; });
for (const end of ['pointerup', 'pointercancel', 'blur']) addEventListener(end, () => setTimeout(() => { isPressed = false; }));
// Where something is dragged, the browser tells of no end. Nothing here is made for that.
addEventListener('dragstart', event => event.preventDefault());

// Replaces only what has changed, and nothing below a finger. The keyboard goes on where it was.
export async function draw(place, html) {
  while (isPressed) await new Promise(done => setTimeout(done, 20));
  if (place.drawn === html) return;
  const [[name, value] = []] = place.contains(document.activeElement) ? Object.entries(document.activeElement.dataset) : [];
  place.drawn = place.innerHTML = html;
  if (name) place.querySelector(`[data-${name}="${CSS.escape(value)}"]`)?.focus({preventScroll: true});
}

// --- Above the page

function show(kind, text) {
  document.querySelector('.' + kind)?.remove();
  const element = Object.assign(document.createElement('div'), {className: kind, textContent: text});
  element.setAttribute('role', 'status');
  document.body.append(element);
  return element;
}

export function wait(isWaiting) {
  isWaiting ? show('waiting', '') : document.querySelector('.waiting')?.remove();
}

export function notify(text) {
  const element = show('notice', text);
  setTimeout(() => element.remove(), 4000);
}
// What a page that is being left had begun, fails without harm.
let isLeft = false;
addEventListener('pagehide', () => { isLeft = true; });
addEventListener('pageshow', () => { isLeft = false; });
addEventListener('unhandledrejection', ({reason}) => {
  if (!isLeft) notify(reason instanceof Refusal ? reason.message : generalRefusal);
});

export const longestName = 60;

// Counted in letters: the browser's own limit takes many of them for two.
export function limitText(field, longest = longestName) {
  field.addEventListener('input', () => {
    const letters = [...field.value];
    if (letters.length > longest) field.value = letters.slice(0, longest).join('');
  });
}

// Resolves with the text of the field, true without one, or null.
export function question({title, text = '', value, longest, confirm, isDanger}) {
  const dialog = document.createElement('dialog');
  dialog.innerHTML = `<form method="dialog"><h2>${safe(title)}</h2>${text && `<p>${safe(text)}</p>`}
    ${value === undefined ? '' : `<input type="text" required aria-label="${safe(title)}" value="${safe(value)}">`}
    <div class="row"><button type="button">Cancel</button>
    <button class="${isDanger ? 'danger' : 'main'}" value="yes">${safe(confirm)}</button></div></form>`;
  document.body.append(dialog);
  const field = dialog.querySelector('input');
  dialog.querySelector('button').onclick = () => dialog.close();
  dialog.showModal();
  if (field) limitText(field, longest);
  field?.select();
  return new Promise(resolve => {
    dialog.onclose = () => {
      resolve(dialog.returnValue !== 'yes' ? null : field ? field.value.trim() || null : true);
      dialog.remove();
    };
  });
}

export function openMenu(anchor, entries) {
  closeMenu();
  const menu = Object.assign(document.createElement('div'), {className: 'menu'});
  menu.setAttribute('role', 'menu');
  for (const {name, picture, isDanger, action} of entries.filter(entry => entry)) {
    const entry = Object.assign(document.createElement('button'), {innerHTML: icon(picture) + safe(name)});
    entry.setAttribute('role', 'menuitem');
    if (isDanger) entry.className = 'danger';
    entry.onclick = () => { closeMenu().anchor.focus({preventScroll: true}); action(); };
    menu.append(entry);
  }
  document.body.append(menu);
  // Where there is room for it; on a low screen beside what it belongs to.
  const place = anchor.getBoundingClientRect(), {offsetWidth: width, offsetHeight: height} = menu;
  const isBelow = place.bottom + height < innerHeight, isAbove = place.top > height;
  const top = isBelow ? place.bottom : isAbove ? place.top - height : Math.max(8, innerHeight - height - 8);
  const right = isBelow || isAbove || place.left < width + 8 ? place.right : place.left;
  menu.style.left = `${scrollX + Math.max(8, right - width)}px`;
  menu.style.top = `${scrollY + top}px`;
  menu.anchor = anchor;
  menu.firstChild.focus({preventScroll: true});
}

function closeMenu() {
  const menu = document.querySelector('.menu');
  menu?.remove();
  return menu;
}
addEventListener('pointerdown', event => { if (!event.target.closest('.menu button')) closeMenu(); });

// Only what no page has a use for is the app's "back".
addEventListener('keydown', event => {
  if (event.key !== 'Escape') return;
  const menu = closeMenu(), dialog = document.querySelector('dialog[open]');
  if (menu) menu.anchor.focus();
  else dialog?.close();
  if (menu || dialog) event.preventDefault();
});

// --- Pieces of pages

export function avatar(person) {
  const tone = [...(person?.id ?? '')].reduce((sum, sign) => sum + sign.charCodeAt(0) * 7, 0) % 360;
  const content = !person ? icon('user') : person.picture ? `<img src="${safe(person.picture)}" alt="">` :
      safe([...person.name][0].toUpperCase());
  return `<span class="avatar"${person ? ` style="--tone: hsl(${tone} 50% 48%)"` : ''}>${content}</span>`;
}

export const projectPicture = project =>
  `<span class="picture">${icon('cube')}<img src="${safe(project.picture)}" alt="" onerror="this.remove()"></span>`;

// A second window has a port of its own, which ends with it: links lead to the usual one, as in SiteProcess.cpp.
export const linkTo = id => `http://127.0.0.1:8420/Viewer/${encodeURIComponent(id)}`;

export async function copyLink(id) {
  await navigator.clipboard.writeText(linkTo(id));
  notify('The link is copied. It works on this computer while Mokura is open.');
}
