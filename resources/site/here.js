// A project's picture in the room. The page becomes see-through, and the app shows its camera's picture below it. The
// app calls the three functions of the window that are set here; "a" and "b" of the anchor are the camera's vertical
// field of view in degrees and the screen's aspect.
import {icon, projectPicture, safe, tell} from '/assets/site.js';

const pixelsPerMetre = 1000;
let close = null;

export function showHere(project) {
  close?.();
  const layer = Object.assign(document.createElement('div'), {className: 'here'});
  layer.innerHTML = `<div class="room"><div class="world"><div class="spot"><div class="shadow"></div>
      <div class="stand"></div><div class="board">${projectPicture(project)}<b>${safe(project.name)}</b></div></div></div></div>
    <p role="status"></p>
    <div class="row"><button data-do="place" class="main">${icon('check')}Place</button>
      <button data-do="again">Again</button><button data-do="close">Close</button></div>`;
  const [room, world, spot, hint] = ['.room', '.world', '.spot', 'p'].map(name => layer.querySelector(name));
  const button = name => layer.querySelector(`[data-do=${name}]`);
  let anchor = null, turn = null;

  const showState = (isFound = false) => {
    room.hidden = !anchor || turn === null;
    button('place').hidden = !isFound || Boolean(anchor);
    button('again').hidden = !anchor;
    hint.textContent = anchor ? '' : isFound ? 'Here is a good place.' : 'Look around slowly, to find the floor.';
    hint.hidden = Boolean(anchor);
  };

  window.setSurfaceFound = isFound => { if (!anchor) showState(isFound); };
  window.setAnchor = place => { [anchor, turn] = [place, null]; showState(); };
  window.setCameraTransform = ([x, y, z, rx, ry, rz]) => {
    if (!anchor) return;
    const [dx, dy, dz] = [anchor.x - x, anchor.y - y, anchor.z - z];
    if (turn === null) {  // it faces whoever has placed it
      turn = Math.atan2(-dx, -dz);
      showState();
    }
    // In CSS, y points down.
    const eye = innerWidth / anchor.b / 2 / Math.tan(anchor.a * Math.PI / 360);
    const move = (x, y, z) => `translate3d(${[x, -y, z].map(value => (value * pixelsPerMetre).toFixed(2) + 'px')})`;
    room.style.perspective = `${eye}px`;
    world.style.transform = `translateZ(${eye}px) rotateZ(${rz}rad) rotateX(${rx}rad) rotateY(${-ry}rad) ${move(-x, -y, -z)}`;
    spot.style.transform = `${move(anchor.x, anchor.y, anchor.z)} rotateY(${turn}rad)`;
    const depth = Math.sin(rx) * dy - Math.cos(rx) * (Math.sin(ry) * dx + Math.cos(ry) * dz);
    world.style.visibility = depth > 0.1 ? '' : 'hidden';
  };

  const onKey = event => {
    if (event.key !== 'Escape') return;
    event.preventDefault();
    close();
  };
  const actions = {
    place: () => tell('placeObject'),
    again: () => { anchor = null; showState(); tell('resetObject'); },
    close: () => close(),
  };
  close = () => {
    close = null;
    removeEventListener('keydown', onKey);
    layer.remove();
    document.documentElement.classList.remove('see-through');
    tell('stopCamera');
  };
  layer.addEventListener('click', ({target}) => actions[target.closest('[data-do]')?.dataset.do]?.());
  addEventListener('keydown', onKey);
  document.body.append(layer);
  document.documentElement.classList.add('see-through');
  showState();
  tell('startCamera');
}
