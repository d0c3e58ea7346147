/// Whether the player has done anything in a page since something happened there. Pages could go on by themselves for
/// ever; what would keep him from leaving happens once for each of his acts.
#pragma once

#include "engine/web/WebView.h"

namespace rvx {

struct PlayerActs {
    int seen = -1; ///< by the page's count. Like this the first time needs no act; 0: it does

    bool AnyNew(const engine::WebView& page) const { return page.ActCount() != seen; }
    void See(const engine::WebView& page) { seen = page.ActCount(); }
    /// False when there was none.
    bool TakeNew(const engine::WebView& page)
    {
        const bool any = AnyNew(page);
        See(page);
        return any;
    }
};

} // namespace rvx
