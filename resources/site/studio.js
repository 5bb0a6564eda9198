// The other home page: all projects as a workshop shows them. Below it, "/PublicProfile/<account>" has those of one
// account and "/Creation/<project>" has one.
import {account, ask, find, icon, linkTo, offered, onValue, openMenu, projectPicture, question, readAccount, safe,
  showProblem, tell, wait} from '/assets/site.js';

const [, kind, wanted] = location.pathname.match(/\/(PublicProfile|Creation)\/([^/]+)/) ?? [];
const projects = new Map();

const piece = project => `<article class="piece">${projectPicture(project)}
  <div class="grow"><h3 class="cut">${safe(project.name)}</h3>
    <a class="small quiet cut" ${project.ownerId ? `href="/studio/PublicProfile/${encodeURIComponent(project.ownerId)}"` : ''}>
      ${safe(project.owner ? 'By ' + project.owner : project.logo ? 'Sample project' : 'Your project')}</a>
    <div class="row"><button class="main" data-do="view" data-id="${safe(project.id)}">${icon('play')}Open</button>
      <button data-do="page" data-id="${safe(project.id)}">Details</button>
      <button class="round" data-do="more" data-id="${safe(project.id)}" aria-label="More about ${safe(project.name)}">${icon('more')}</button>
    </div></div></article>`;

const isWanted = project =>
  !kind || decodeURIComponent(wanted) === (kind === 'Creation' ? project.id : project.ownerId);

async function showProjects() {
  const {samples, projects: mine, shared} = await ask('home');
  const all = [...samples, ...mine, ...shared].filter(isWanted);
  all.forEach(project => projects.set(project.id, project));
  find('projects').innerHTML = all.map(piece).join('') || '<p class="none">There is nothing here.</p>';
  if (kind && all.length) find('title').textContent = kind === 'Creation' ? all[0].name : all[0].owner;
  showProblem(showProjects);
}

const view = (project, more) => tell('view', {
  projectId: project.id, mode: '3d', ...account && {uid: account.id}, ...project.logo && {customlogo: project.logo}, ...more});

const hasLink = project => project.isPublished || project.logo === 'sample';

async function invite(project) {
  navigator.clipboard.writeText(linkTo(project.id)).catch(() => {});  // only a click may do it, no later answer
  const email = await question({title: 'Write to', value: '', longest: 254, confirm: 'Write'});
  if (email) tell('openmail', {email});
}

const actions = {
  view: project => view(project),
  page: project => view(project, {openwithweb: true}),
  more: (project, place) => openMenu(place, [
    offered.ar && {name: 'View in AR', picture: 'cube', action: () => view(project, {mode: 'ar'})},
    offered.ar && project.standsInRoom && {name: 'Its picture in the room', picture: 'picture', action: () => view(project, {openwithweb: true, mode: 'ar'})},
    hasLink(project) && {name: 'As others see it', picture: 'users', action: () => tell('arview', {projectId: project.id})},
    hasLink(project) && {name: 'Open in the browser', picture: 'link', action: () => tell('openurl', {url: location.origin + '/Viewer/' + encodeURIComponent(project.id)})},
    hasLink(project) && {name: 'Invite by mail', picture: 'user', action: () => invite(project)},
  ]),
};

find('projects').addEventListener('click', ({target}) => {
  const place = target.closest('[data-do]');
  if (place) actions[place.dataset.do](projects.get(place.dataset.id), place);
});

// As the app's own levels: everything low, or everything high.
const draw = (quality, shadow, texture, antiAlias) =>
  tell('adjustgraphicqualitysetting', {quality, shadow, texture, antiAlias});

window.startMainLoader = () => wait(true);
// Brought back as it was left, it would still wait.
addEventListener('pageshow', ({persisted}) => { if (persisted) location.reload(); });
onValue('unity-version', version => { find('about').textContent = 'Mokura ' + version; });

find('back').innerHTML = icon('back');
find('back').hidden = !kind;
find('scan').innerHTML = icon('qr');
find('scan').hidden = !offered.scanner;
find('scan').onclick = () => tell('scan');
find('more').innerHTML = icon('more');
find('more').onclick = () => openMenu(find('more'), [
  {name: 'Finer pictures', picture: 'picture', action: () => draw(2, 2, 2, 2)},
  {name: 'Faster pictures', picture: 'play', action: () => draw(0, 0, 0, 0)},
  {name: 'Load everything anew', picture: 'delete', action: () => tell('clearcache')},
]);

await Promise.all([readAccount(), showProjects()]);
if (account) localStorage.setItem('UUID', account.id);
else localStorage.removeItem('UUID');
tell('requestunityversion');
