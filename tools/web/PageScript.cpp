#include "tools/web/Page.h"

namespace web {

const char* const PageScript = R"js((() => {
    const handOver = window.__handOverToGame;
    const isOfTheWeb = /^(https?|about|blob|data|javascript|file):/i;
    navigation.addEventListener('navigate', event => {
        if (isOfTheWeb.test(event.destination.url)) return;
        event.preventDefault();
        handOver(event.destination.url);
    });

    let isPaused = false;
    const sounds = new Set(), stopped = new Set(); // contexts and players that have been used; those to go on later

    const Context = window.AudioContext, suspend = Context?.prototype.suspend, resume = Context?.prototype.resume;
    if (Context) {
        window.AudioContext = window.webkitAudioContext = class AudioContext extends Context {
            constructor(...options) {
                super(...options);
                sounds.add(this);
                if (isPaused) halt(this);
            }
            resume() { return isPaused ? Promise.resolve(stopped.add(this)) : super.resume(); }
            close() { sounds.delete(this); stopped.delete(this); return super.close(); }
        };
    }
    const play = HTMLMediaElement.prototype.play;
    HTMLMediaElement.prototype.play = function () {
        sounds.add(this);
        return isPaused ? Promise.resolve(stopped.add(this)) : play.call(this);
    };

    const isPlaying = sound => sound.state ? sound.state === 'running' : !sound.paused;
    const halt = sound => { stopped.add(sound); sound.state ? suspend.call(sound) : sound.pause(); };
    const goOn = sound => (sound.state ? resume : play).call(sound).catch(() => {});
    Object.defineProperty(window, '__pauseMedia', {value: value => {
        isPaused = value;
        document.querySelectorAll('audio,video').forEach(player => sounds.add(player));
        if (value) [...sounds].filter(isPlaying).forEach(halt);
        else { stopped.forEach(goOn); stopped.clear(); }
    }});
})())js";

} // namespace web
