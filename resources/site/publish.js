import {account, ask, copyLink, find, icon, limitText, linkTo, notify, offered, onReturn, onValue, projectPicture, question, readAccount,
  safe, tell} from '/assets/site.js';

// When the app loads the page again, the id stands in its address twice.
const id = decodeURIComponent(location.pathname.split('/')[2]);
let project, author = '', usesThumbnail = false;

const wait = seconds => new Promise(done => setTimeout(done, seconds * 1000));

// The editor may still be saving it.
async function readProject(tries = 8) {
  try {
    return await ask('project/' + encodeURIComponent(id));
  } catch (failure) {
    if (tries <= 1) throw failure;
    await wait(0.5);
    return readProject(tries - 1);
  }
}

const audience = (value, name, text, picture, isChosen) => `<label class="choice">
  <input type="radio" name="audience" value="${value}"${isChosen ? ' checked' : ''}>${icon(picture)}
  <span><b>${name}</b><br><span class="small quiet">${text}</span></span></label>`;

// What was made with nobody signed in belongs to all accounts.
function audiences() {
  const owner = project.owner || account?.name;
  const few = account ? ['Only me', 'It stays among your projects', 'lock'] :
    owner ? [`Only ${safe(owner)}`, 'It stays among its owner\'s projects', 'lock'] :
    ['Whoever uses Mokura here', 'All accounts may also change it', 'users'];
  const all = owner ? 'All accounts of this computer' : 'Also other users of this computer';
  return audience('me', ...few, project.isPrivate) + audience('all', 'Everybody here', all, 'users', !project.isPrivate);
}

function show() {
  find('page').innerHTML = `<form class="row" style="align-items: stretch"><span id="preview">${projectPicture(project)}</span>
      <span class="grow"><h3 style="margin-bottom: 6px">Name</h3>
      <input type="text" id="name" required aria-label="Name" value="${safe(project.name)}">
      <p class="small quiet" id="author" style="margin-top: 6px; overflow-wrap: anywhere">${safe(author)}</p>
      <button type="button" id="picture" style="margin-top: 8px">${icon('picture')}New picture</button></span></form>
    <div id="audience"><h3 style="margin-bottom: 8px">Who may see it?</h3><div class="choices">${audiences()}</div></div>
    <div class="row" id="send"><button class="main grow" id="publish">${project.isPublished ? 'Publish again' : 'Publish'}</button>
      ${project.isPublished ? '<button id="home">To my projects</button>' : ''}</div>
    ${project.isPublished ? `<div class="row result"><span class="grow"><h3>It is published</h3>
      <p class="small quiet cut" id="link">${safe(linkTo(project.id))}</p></span>
      <button id="copy">${icon('link')}Copy link</button>
      ${offered.qr ? `<button id="qr">${icon('qr')}QR marker</button>` : ''}</div>
      <div class="row result"><img id="marker" src="${markerPicture()}" alt="">
      <span class="grow"><h3>Its marker</h3><p class="small quiet wrapped">${safe(markerText())}</p></span>
      <button id="download">${icon('download')}Download</button><button id="renew">Renew</button></div>` : ''}`;
  limitText(find('name'));
  find('picture').onclick = () => tell('customthumbnail');
  document.querySelector('form').onsubmit = event => { event.preventDefault(); publish(); };
  find('publish').onclick = publish;
  if (!project.isPublished) return;
  find('copy').onclick = () => copyLink(project.id);
  find('renew').onclick = renewMarker;
  find('download').onclick = downloadMarker;
  find('home').onclick = () => tell('goto', {url: ''});
  if (offered.qr) find('qr').onclick = () => tell('generate_qr');
}

// The scanner knows the markers of whoever is signed in, and of others when they are chosen there.
function markerText() {
  if (!account && (!project.owner || project.isPrivate)) return 'Sign in, and its picture is a marker, too.';
  const who = !project.owner ? 'Whoever is signed in' : project.isPrivate ? 'Only you' : `Whoever chooses ${project.owner}'s markers there`;
  return `Scan it with Mokura on this computer to see your project. ${who} can do that.`;
}

const markerAddress = () => `/picture/marker/${encodeURIComponent(project.id)}`;
const markerPicture = () => `${markerAddress()}?${Date.now()}`;

// The last part of the address is the file's name.
function downloadMarker() {
  const file = project.name.replace(/[^\p{L}\p{N} -]/gu, '_') + '-marker.jpg';
  tell('downloadandshare', {path: `${location.origin}${markerAddress()}/${encodeURIComponent(file)}`});
}

async function renewMarker() {
  const text = 'The marker gets the project\'s present picture. Prints of the old one are not recognised any more.';
  if (!await question({title: 'Renew the marker?', text, confirm: 'Renew'})) return;
  await ask('marker', {id: project.id});
  find('marker').src = markerPicture();
}

// Whether the app could store the project's new name and id: empty, or what failed.
let takeResult = () => {};
onValue('publish-result', failure => takeResult(failure));
const isStored = () => new Promise(done => {
  takeResult = done;
  setTimeout(done, 30000, 'Mokura doesn\'t answer just now. Please try again.');
});

async function publish() {
  const name = find('name').value.trim();
  if (!name) {
    find('name').focus();
    return notify('Give it a name first.');
  }
  find('publish').disabled = true;
  const isPrivate = document.querySelector('[name=audience]:checked').value === 'me';
  try {
    const {previousId, id: newId} = await ask('publish', {id: project.id, isPrivate, usingCapturedThumbnail: usesThumbnail});
    const result = isStored();
    tell('publishproject', {prevProjectId: previousId, newProjectId: newId, name, usingCapturedThumbnail: Number(usesThumbnail),
      isPrivate: Number(isPrivate)});
    const failure = await result;
    if (failure) return notify(failure);
    project = {...project, id: newId, name, isPrivate, isPublished: true, owner: project.owner || account?.name};
    usesThumbnail = false;  // else it would come back when the project has changed
    show();
    notify('Published.');
  } finally {
    find('publish').disabled = false;
  }
}

// It says whose token it is; this site needs it for nothing else.
onValue('token-setter', token => {
  const content = atob(token.split('.')[1].replaceAll('-', '+').replaceAll('_', '/'));
  const {name} = JSON.parse(new TextDecoder().decode(Uint8Array.from(content, sign => sign.charCodeAt(0))));
  author = 'By ' + name;
  if (find('author')) find('author').textContent = author;
});
// The home page may still be handing it over.
onValue('refresh-capture-thumbnail', async captured => {
  const picture = `/picture/thumbnail/${encodeURIComponent(captured)}?${Date.now()}`;
  let tries = 10;
  do await wait(0.3); while (--tries && !(await fetch(picture)).ok);
  usesThumbnail = true;
  project.picture = picture;
  find('preview').innerHTML = projectPicture(project);
});
// The project may have another name or look different by now. Whether it has gone, publishing tells.
onReturn(async () => {
  if (!project) return;
  const {name, picture} = await ask('project/' + encodeURIComponent(project.id)).catch(() => project);
  if (name !== project.name) find('name').value = project.name = name;
  if (usesThumbnail) return;
  project.picture = picture;
  find('preview').innerHTML = projectPicture(project);
});

try {
  await readAccount();
  project = await readProject();
  show();
  tell('gettoken');
} catch {
  find('page').innerHTML = '<h2>Save the project first</h2><p class="quiet">Then it can be published here.</p>';
}
