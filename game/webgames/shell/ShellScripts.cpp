/*
 * Builds the JavaScript that the shell runs in pages, as plain text that RunJavaScriptDelayed or
 * the closing routine passes to the web view. Values from the program are put in as whole numbers,
 * as a string literal or as escaped text, so that they can't break the script around them. The
 * viewport, catalog and shutdown scripts catch their own errors inside the page.
 */
#include "game/webgames/shell/ShellScripts.h"

#include "engine/base/Json.h"
#include "engine/base/Unicode.h"

#include <fmt/format.h>

namespace rvx {

namespace {

// This is only the middle of a script: ViewportScript defines `detail` and opens the block around
// it. Each `fit` first clears the earlier scaling, or it would measure a page already shrunk. With
// a banner and a height of 600, a page of 620 stays as it is, one of 750 is scaled to 0.8, and one
// of 1000 stops at 0.75 and still has to scroll. Without `zoom`, the body is widened to 125% at
// 0.8, so that it fills the width again. Repeating it later catches content that changes the
// height after the first run.
constexpr const char* FitScript = R"js(
    const root = document.documentElement;
    window.__ZOVRA_WEBVIEW_VIEWPORT__ = detail;
    if (root) {
        root.style.setProperty('--zovra-webview-width', detail.width + 'px');
        root.style.setProperty('--zovra-webview-height', detail.height + 'px');
        root.style.setProperty('--zovra-banner-height', detail.bannerHeight + 'px');
    }
    const clear = () => {
        if (root) root.style.zoom = '';
        const body = document.body;
        if (body) body.style.transform = body.style.transformOrigin = body.style.width = body.style.minHeight = '';
    };
    const pageHeight = () => Math.max(...[root, document.body].map(
        part => part ? Math.max(part.scrollHeight, part.offsetHeight) : 0));
    const fit = () => {
        clear();
        const measured = pageHeight();
        let scale = 1;
        if (detail.bannerHeight > 0 && detail.height > 0 && measured > detail.height + 24)
            scale = Math.min(1, Math.max(0.75, detail.height / measured));
        if (scale < 0.999) {
            if (root && 'zoom' in root.style) root.style.zoom = scale;
            else if (document.body) Object.assign(document.body.style, {
                transform: 'scale(' + scale + ')', transformOrigin: 'top left',
                width: (100 / scale) + '%', minHeight: (detail.height / scale) + 'px'});
        }
        if (root) root.style.setProperty('--zovra-webview-fit-scale', scale);
        window.dispatchEvent(new Event('resize'));
        window.dispatchEvent(new CustomEvent('zovra-webview-viewport-changed', {detail: {...detail, scale}}));
    };
    fit();
    requestAnimationFrame(fit);
    for (const delay of [50, 150]) setTimeout(() => { try { fit(); } catch (error) {} }, delay);
)js";

} // namespace

std::string ViewportScript(int width, int height, int bannerHeight)
{
    // Doubled braces stand for single ones in a format string. FitScript is added after
    // formatting, because its own braces would be read as placeholders. The last piece closes the
    // `try` and the function opened here.
    return fmt::format("(function(){{try{{var detail={{width:{0},height:{1},bannerHeight:{2}}};", width, height,
                       bannerHeight) +
           FitScript + "}catch(error){console.warn('zovra webview viewport sync failed',error);}})();";
}

std::string CommandScript(std::string_view commandJson)
{
    // Backslashes must be doubled first, or the ones added before quotes would be doubled as well.
    // "it's" is sent as "it\'s", which the page reads as "it's" again before it parses the JSON.
    const std::string text = engine::Replace(engine::Replace(commandJson, "\\", "\\\\"), "'", "\\'");
    return "window.dispatchEvent(new CustomEvent('zovra-bridge-command',{detail:JSON.parse('" + text + "')}));";
}

std::string PortalCatalogScript(std::string_view catalogJson)
{
    // Writing the text as a JSON string gives a quoted literal, which is why the page still has to
    // parse it. The variable is set before the event is sent, so a page that starts listening too
    // late can read the list there.
    return "(function(){try{const rawCatalogJson=" + engine::Json(catalogJson).Write() + R"js(;
    const catalog = JSON.parse(rawCatalogJson);
    window.__LUMORA_PORTAL_CATALOG__ = catalog;
    window.dispatchEvent(new CustomEvent('lumora-portal-catalog-ready', {detail: catalog}));
} catch (error) { console.error('portal catalog inject failed', error); }})();)js";
}

// Each step runs in its own `attempt`, so one that fails doesn't keep the rest from running, and
// the result is still "shutdown-complete". The Set keeps an audio context that is known under
// several names from being closed twice. ShutdownPageScriptRoutine waits only about half a second
// for the result.
const char* const ShutdownScript = R"js((function () {
    const attempt = (name, step) => { try { step(); } catch (error) { if (name) console.warn(name + ' failed', error); } };
    const call = (owner, name) => { if (owner && typeof owner[name] === 'function') owner[name](); };
    try {
        attempt('vm.runtime.stopAll', () => call(window.vm && window.vm.runtime, 'stopAll'));
        attempt('media shutdown', () => document.querySelectorAll('audio,video').forEach(player => {
            attempt('', () => player.pause());
            attempt('', () => { player.currentTime = 0; });
            attempt('', () => { player.src = ''; });
            attempt('', () => player.load());
        }));
        attempt('Howler stop', () => call(window.Howler, 'stop'));
        attempt('audio context shutdown', () => {
            const last = window.webkitAudioContext ? window.__lastAudioContext : null;
            const all = [window.__zovraAudioContext, window.__audioContext, window.audioContext, last];
            new Set(all.filter(Boolean)).forEach(context => { call(context, 'suspend'); call(context, 'close'); });
        });
        attempt('shutdown hooks', () => {
            if (Array.isArray(window.__zovraShutdownHooks))
                window.__zovraShutdownHooks.forEach(hook => attempt('', hook));
        });
        attempt('', () => window.dispatchEvent(new CustomEvent('zovra-webview-shutdown')));
        return 'shutdown-complete';
    } catch (error) {
        return 'shutdown-error:' + (error && error.message || error);
    }
})())js";

} // namespace rvx
