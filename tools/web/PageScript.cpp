/*
 * Wraps the browser's functions for media, animation frames and visibility, so that a page's calls
 * pass through state kept in one closure: the loudness, the pause flag and the sets of sounds. The
 * originals are saved before they are replaced, since the wrappers call them. This must happen
 * before a page's scripts run, because a script that had already kept an original would bypass the
 * wrapper. Sounds become known when a context is constructed, when play() is called or when a
 * search of the document finds them. Each document starts unpaused, so Page::HearContexts runs
 * __pauseMedia(true) in new contexts during a pause.
 */
#include "tools/web/Page.h"

namespace web {

// With a loudness of 0.4, a player that the page sets to 0.5 gets 0.2 but still reads 0.5; a mixed
// one gets 0.5, because its context's last node already applies 0.4. The volume setter calls the
// original first, so a value like 2 throws before it is remembered. A pause changes the visibility
// before it halts sounds: those that the page stops in its visibilitychange handler don't enter
// `stopped`, and so stay silent afterwards. A frame requested during the pause gets -1, then -2;
// `held` later maps this to the browser's number, so cancelling -1 still works.
const char* const PageScript = R"js((() => {
    const handOver = window.__handOverToGame;
    const isOfTheWeb = /^(https?|about|blob|data|javascript|file):/i;
    navigation.addEventListener('navigate', event => {
        if (isOfTheWeb.test(event.destination.url)) return;
        event.preventDefault();
        handOver?.(event.destination.url); // frames from other sites don't have this function
    });

    let isPaused = false;
    // Audio contexts and media players that were used, and those that continue after the pause
    const sounds = new Set(), stopped = new Set();

    // The volume that the player has set for pages. A page can't see it, because its own volumes are relative to this
    // one.
    let loudness = 1;
    // `mixed` has the media players that are heard through a context
    const lastNodes = new WeakMap(), volumes = new WeakMap(), mixed = new WeakSet();
    const volume = Object.getOwnPropertyDescriptor(HTMLMediaElement.prototype, 'volume');
    const volumeOf = player => volumes.get(player) ?? 1;
    const adjust = sound => {
        if (lastNodes.has(sound)) lastNodes.get(sound).gain.value = loudness;
        else volume.set.call(sound, volumeOf(sound) * (mixed.has(sound) ? 1 : loudness));
    };
    Object.defineProperty(HTMLMediaElement.prototype, 'volume', {
        ...volume,
        get() { return volumeOf(this); },
        set(value) { volume.set.call(this, value); volumes.set(this, Number(value)); adjust(this); }
    });
    addEventListener('play', event => adjust(event.target), true); // for media that start by themselves

    const Context = window.AudioContext, suspend = Context?.prototype.suspend, resume = Context?.prototype.resume;
    if (Context) {
        window.AudioContext = window.webkitAudioContext = class AudioContext extends Context {
            constructor(...options) {
                super(...options);
                const last = new GainNode(this, {gain: loudness});
                last.connect(super.destination);
                Object.defineProperty(last, 'maxChannelCount', {value: super.destination.maxChannelCount});
                lastNodes.set(this, last);
                sounds.add(this);
                if (isPaused) halt(this);
            }
            get destination() { return lastNodes.get(this); }
            createMediaElementSource(player) {
                mixed.add(player);
                adjust(player);
                return super.createMediaElementSource(player);
            }
            resume() { return isPaused ? Promise.resolve(stopped.add(this)) : super.resume(); }
            close() { sounds.delete(this); stopped.delete(this); return super.close(); }
        };
    }
    const play = HTMLMediaElement.prototype.play;
    HTMLMediaElement.prototype.play = function () {
        sounds.add(this);
        adjust(this);
        return isPaused ? Promise.resolve(stopped.add(this)) : play.call(this);
    };

    // While the page is paused, it counts as hidden, like a tab in the background. Many games then pause by themselves.
    for (const [name, get] of [['hidden', () => isPaused], ['visibilityState', () => isPaused ? 'hidden' : 'visible']])
        Object.defineProperty(Document.prototype, name, {configurable: true, enumerable: true, get});
    const request = window.requestAnimationFrame, cancel = window.cancelAnimationFrame;
    // Callbacks that were requested during the pause, with numbers below 0; after the pause, the browser's numbers for
    // them
    const held = new Map();
    let lastHeld = 0;
    window.requestAnimationFrame = draw => {
        if (!isPaused || typeof draw !== 'function') return request(draw);
        held.set(--lastHeld, draw);
        return lastHeld;
    };
    window.cancelAnimationFrame = number => {
        const own = held.get(number);
        if (typeof own !== 'function') cancel(own ?? number);
        held.delete(number);
    };
    const drawHeld = () => held.forEach((draw, number) => {
        if (typeof draw === 'function') held.set(number, request(time => { held.delete(number); draw(time); }));
    });
    // A paused page may still be visible, and a new size erases its picture
    addEventListener('resize', () => { if (isPaused) drawHeld(); });
    const setHidden = value => {
        if (value === isPaused) return;
        isPaused = value;
        if (!value) drawHeld();
        document.dispatchEvent(new Event('visibilitychange', {bubbles: true}));
    };

    const isPlaying = sound => sound.state ? sound.state === 'running' : !sound.paused;
    const halt = sound => { stopped.add(sound); sound.state ? suspend.call(sound) : sound.pause(); };
    const goOn = sound => (sound.state ? resume : play).call(sound).catch(() => {});
    const findPlayers = () => document.querySelectorAll('audio,video').forEach(player => sounds.add(player));
    Object.defineProperty(window, '__setVolume', {value: value => {
        loudness = value;
        findPlayers();
        sounds.forEach(adjust);
    }});
    Object.defineProperty(window, '__pauseMedia', {value: value => {
        setHidden(value);
        findPlayers();
        if (value) [...sounds].filter(isPlaying).forEach(halt);
        else { stopped.forEach(goOn); stopped.clear(); }
    }});
})())js";

} // namespace web
