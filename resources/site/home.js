import {account, ask, avatar, copyLink, draw, find, icon, meetUser, offered, onReturn, onValue, openMenu, projectPicture, question,
  readAccount, safe, showProblem, tell, tellUser} from '/assets/site.js';
import {showHere} from '/assets/here.js';

const projects = new Map();

const midnight = time => new Date(time).setHours(0, 0, 0, 0);

function timeSince(seconds) {
  const days = Math.round((midnight(Date.now()) - midnight(seconds * 1000)) / 86400000);
  if (days < 1) return new Date(seconds * 1000).toLocaleTimeString('en', {hour: 'numeric', minute: '2-digit'});
  if (days < 7) return days === 1 ? 'Yesterday' : `${days} days ago`;
  return new Date(seconds * 1000).toLocaleDateString('en', {day: 'numeric', month: 'short', year: 'numeric'});
}

const moreAbout = project =>
  `<button class="round more" data-more="${safe(project.id)}" aria-label="More about ${safe(project.name)}">${icon('more')}</button>`;

const card = (project, note) => `<article class="card">
  <button class="open" data-view="${safe(project.id)}">${projectPicture(project)}
    <span class="text"><span class="name">${safe(project.name)}</span><span class="small quiet cut">${safe(note)}</span></span></button>
  ${moreAbout(project)}</article>`;

const sampleCard = sample => `<article class="hero">
  <div class="stage" data-view="${safe(sample.id)}">${projectPicture(sample)}</div>
  <div class="about"><span class="small quiet">Sample project</span><h1>${safe(sample.name)}</h1>
    <p class="quiet">Walk through it, tap what you find, and change it as you like.</p>
    <div class="row"><button class="main" data-view="${safe(sample.id)}">${icon('play')}Open</button>
    <button data-edit="${safe(sample.id)}">${icon('edit')}Edit</button>
    ${offered.ar ? `<button data-ar="${safe(sample.id)}">${icon('cube')}View in AR</button>` : ''}</div>
    ${moreAbout(sample)}</div>
</article>`;

// `ids`: what the app has on this device, with commas between; some ids have one inside. Without them, as long as it
// hasn't answered, all that the site knows.
async function showProjects(ids) {
  const home = await ask('home');
  const mine = home.projects.filter(project => ids === undefined || `,${ids},`.includes(`,${project.id},`));
  for (const list of [mine, home.shared]) list.sort((a, b) => b.changed - a.changed);
  for (const sample of home.samples) sample.isSample = true;
  for (const project of [...home.samples, ...home.shared, ...mine]) projects.set(project.id, project);
  await Promise.all([
    draw(find('sample'), home.samples.slice(0, 1).map(sampleCard).join('')),
    draw(find('play'), home.samples.slice(1).map(project => card(project, 'Sample project')).join('') +
        plays.filter(({page, scene}) => page || offered.scenes.includes(scene)).map(playCard).join('')),
    draw(find('projects'), `<button class="new" data-edit="">${icon('plus')}New project</button>` +
        mine.map(project => card(project, (project.isPrivate ? '' : 'Shared · ') + timeSince(project.changed))).join('')),
    draw(find('shared'), home.shared.map(project => card(project, 'By ' + project.owner)).join('')),
  ]);
  find('others').hidden = !home.shared.length;
}

const chest = `<svg viewBox="0 0 60 44" height="72"><path d="M6 18C6 9 12 4 20 4H40C48 4 54 9 54 18Z" fill="#c07a4a"/>
  <path d="M6 20H54V40H6Z" fill="#96572f"/><path d="M12 5.5 18 4V40H12ZM42 4 48 5.5V40H42Z" fill="#ffd25e"/>
  <rect x="25" y="14" width="10" height="12" rx="2.5" fill="#ffd25e"/><circle cx="30" cy="20" r="2" fill="#5b3a24"/></svg>`;
const coin = x => `<circle cx="${x}" cy="24" r="10" fill="#ffc83d"/><circle cx="${x}" cy="24" r="6.5" fill="#ffe08a"/>`;
const ghost = `<svg viewBox="0 0 96 44" height="72">${coin(14)}${coin(82)}
  <path d="M33 42V18a15 15 0 0 1 30 0V42l-5-4-5 4-5-4-5 4-5-4Z" fill="#fff"/>
  <path d="M40 20q3 3 6 0M50 20q3 3 6 0" fill="none" stroke="#3c3560" stroke-width="2" stroke-linecap="round"/></svg>`;

// Screens of the app, and a page of the site.
const plays = [
  {name: 'First steps', note: 'Three lessons', tone: 212, sign: '1 2 3', page: '/learning-resources'},
  {name: 'Letters', note: 'Draw with a finger', tone: 36, sign: 'Abc', scene: 'LetterTracing'},
  {name: 'Treasure hunt', note: '45 seconds', tone: 168, sign: chest, scene: 'TreasureHunt'},
  {name: 'Collector', note: 'Coins and ghosts', tone: 268, sign: ghost, scene: 'ARCollector'},
  {name: 'Welcome', note: 'What Mokura is for', tone: 340, sign: 'Hello', scene: 'LandingPage'},
];
const playCard = ({name, note, tone, sign, page, scene}) => `<article class="card">
  <button class="open" ${page ? `data-page="${page}"` : `data-play="${scene}"`}>
    <span class="picture sign" style="--tone: ${tone}">${sign}</span>
    <span class="text"><span class="cut">${name}</span><span class="small quiet cut">${note}</span></span></button>
</article>`;

const refresh = () => {
  tell('getlistofflineprojectdata');
  showProblem(refresh);
};
const view = (projectId, mode = '3d') => {
  const customlogo = projects.get(projectId)?.logo;
  tell('view', {projectId, mode, ...customlogo && {customlogo}});
};

// What is made belongs to the present account.
const make = (message, args) => meetUser(showAccount).catch(() => {}).then(() => tell(message, args));
const edit = projectId => make('edit', projectId ? {projectId} : {});

async function rename(project) {
  const name = await question({title: 'Rename project', value: project.name, confirm: 'Rename'});
  if (!name) return;
  tell('renamelocalproject', {project_id: project.id, project_name: name});
  refresh();
}

async function remove(project) {
  const text = `“${project.name}” will be gone from this computer, and links and printed markers that lead to it end. That can't be undone.`;
  if (!await question({title: 'Delete this project?', text, confirm: 'Delete', isDanger: true})) return;
  await ask('delete', {id: project.id});
  refresh();
}

const makeMarker = project => tell('generate_qr', {project_id: project.id, project_name: project.name});

const isOwn = project => project.isMine && !project.isSample;
const menuOf = project => [
  project.isMine && {name: 'Edit', picture: 'edit', action: () => edit(project.id)},
  isOwn(project) && {name: 'Rename', picture: 'rename', action: () => rename(project)},
  offered.ar && {name: 'View in AR', picture: 'cube', action: () => view(project.id, 'ar')},
  offered.ar && project.standsInRoom && {name: 'Its picture in the room', picture: 'picture', action: () => showHere(project)},
  offered.qr && {name: 'QR marker', picture: 'qr', action: () => makeMarker(project)},
  project.isPublished && {name: 'Copy link', picture: 'link', action: () => copyLink(project.id)},
  isOwn(project) && {name: 'Delete', picture: 'delete', isDanger: true, action: () => remove(project)},
];

document.querySelector('main').addEventListener('click', ({target}) => {
  const place = target.closest('[data-view], [data-edit], [data-ar], [data-more], [data-play], [data-page]');
  if (!place) return;
  if ('view' in place.dataset) view(place.dataset.view);
  if ('edit' in place.dataset) edit(place.dataset.edit);
  if ('ar' in place.dataset) view(place.dataset.ar, 'ar');
  if ('play' in place.dataset) tell('play', {scene: place.dataset.play});
  if ('page' in place.dataset) location.href = place.dataset.page;
  if ('more' in place.dataset) openMenu(place, menuOf(projects.get(place.dataset.more)));
});

async function showAccount() {
  await readAccount();
  const place = find('account');
  await draw(place, avatar(account));
  place.title = account ? account.name : 'Choose an account';
  place.setAttribute('aria-label', place.title);
}

// The app keeps the choice, too, but an earlier one did not.
async function restoreQuality() {
  const {quality} = await ask('settings');
  if (!quality || sessionStorage.isQualityTold) return;
  sessionStorage.isQualityTold = true;
  tell('adjustgraphicqualitysetting', quality);
}

onValue('my-button', showProjects);
onValue('local-project', () => showProjects());
onValue('refresh-profile', () => showAccount().then(tellUser));
onReturn(refresh);
onReturn(() => meetUser(showAccount));

find('settings').innerHTML = icon('settings');
find('scan').innerHTML = icon('qr');
find('scan').hidden = !offered.scanner;
find('scan').onclick = () => tell('scan');
find('file').onclick = () => make('openfile');

await Promise.all([showAccount(), showProjects()]);
tell('homepageloaded');
tellUser();
refresh();
restoreQuality();
