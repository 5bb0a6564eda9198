#pragma once

namespace Engine {

// The part of a browser's window and document that pages without a display have. The host adds
// `navigate(address)` and `readScript(source)`, then calls `openPage(address, userAgent, html)` once and
// `runTimers(seconds)` each frame.
constexpr const char* headlessDocument = R"js(
(() => {
  const window = globalThis, elements = new Map(), timers = new Map();
  let address = '', now = 0, lastTimer = 0;

  class Target {
    listeners = {};
    addEventListener(type, listener) { (this.listeners[type] ??= []).push(listener); }
    removeEventListener(type, listener) {
      this.listeners[type] = (this.listeners[type] ?? []).filter(other => other !== listener);
    }
    dispatchEvent(event) {
      event.target = this;
      event.preventDefault = () => { event.isPrevented = true; };
      this['on' + event.type]?.(event);
      for (const listener of this.listeners[event.type] ?? []) listener.call(this, event);
      return !event.isPrevented;
    }
  }
  class Element extends Target {
    value = ''; style = {}; textContent = '';
    click() { if (this.dispatchEvent({type: 'click'}) && this.href) navigate(resolve(this.href)); }
  }

  const resolve = target => {
    if (/^[a-z][a-z0-9+.-]*:/i.test(target)) return target;
    const [, origin, path] = address.match(/^([a-z]+:\/\/[^\/]*)([^?#]*)/i) ?? [, '', '/'];
    if (target.startsWith('/')) return origin + target;
    if (/^[?#]/.test(target)) return origin + path + target;
    return origin + path.slice(0, path.lastIndexOf('/') + 1) + target;
  };
  const location = {
    get href() { return address; },
    set href(target) { navigate(resolve(target)); },
    get search() { return (address.match(/\?[^#]*/) ?? [''])[0]; },
    get hash() { return (address.match(/#.*/) ?? [''])[0]; },
    assign: target => navigate(resolve(target)),
    replace: target => navigate(resolve(target)),
    reload: () => navigate(address),
    toString: () => address,
  };
  const later = (action, milliseconds, interval, values) => {
    timers.set(++lastTimer, {action, time: now + (milliseconds ?? 0) / 1000, interval, values});
    return lastTimer;
  };

  window.window = window.self = window;
  window.document = Object.assign(new Target(), {getElementById: id => elements.get(id) ?? null, location});
  Object.defineProperty(window, 'location', {get: () => location, set: target => { location.href = target; }});
  for (const name of ['addEventListener', 'removeEventListener', 'dispatchEvent']) {
    window[name] = Target.prototype[name].bind(Object.assign(window, {listeners: {}}));
  }
  window.alert = () => {};
  window.setTimeout = (action, milliseconds, ...values) => later(action, milliseconds, null, values);
  window.setInterval = (action, milliseconds, ...values) => later(action, milliseconds, milliseconds / 1000, values);
  window.clearTimeout = window.clearInterval = id => { timers.delete(id); };

  window.runTimers = seconds => {
    now = seconds;
    for (const [id, timer] of [...timers]) {
      if (timer.time > now || !timers.has(id)) continue;
      if (timer.interval === null) timers.delete(id); else timer.time = now + timer.interval;
      timer.action(...timer.values);
    }
  };

  window.openPage = (newAddress, userAgent, html) => {
    address = newAddress;
    window.navigator = {userAgent};
    const tag = /<script\b([^>]*)>([\s\S]*?)<\/script>|<!--[\s\S]*?-->|<([a-z][\w-]*)((?:"[^"]*"|'[^']*'|[^>"'])*)>/gi;
    const attribute = /([\w-]+)(?:\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"'>]+)))?/g;
    const scripts = [];
    for (const [, scriptAttributes, script, name, attributes] of html.matchAll(tag)) {
      const given = {};
      for (const [, key, ...values] of (scriptAttributes ?? attributes ?? '').matchAll(attribute)) {
        given[key.toLowerCase()] = values.find(value => value !== undefined) ?? '';
      }
      if (script !== undefined) scripts.push(given.src ? readScript(resolve(given.src)) : script);
      if (!name || !given.id) continue;
      const element = Object.assign(new Element(), {tagName: name.toUpperCase()}, given);
      if (given.onclick) element.onclick = new Function('event', given.onclick);
      elements.set(given.id, element);
    }
    let failure = null;
    const attempt = action => { try { action(); } catch (error) { failure ??= error; } };
    for (const script of scripts) attempt(() => (0, eval)(script));
    attempt(() => document.dispatchEvent({type: 'DOMContentLoaded'}));
    attempt(() => window.dispatchEvent({type: 'load'}));
    if (failure) throw failure;
  };
})();
)js";

}  // namespace Engine
