/// Tells whether the player has touched a page or pressed a key since something last happened there, such as an
/// advertisement. Without such an act it may not happen again, because a page could otherwise repeat it by itself for
/// ever, and keep the player from leaving.
#pragma once

#include "engine/web/WebView.h"

namespace rvx {

struct PlayerActs {
    int seen = -1; ///< the page's ActCount at that time. -1: the first time needs no act; 0: it needs one

    bool AnyNew(const engine::WebView& page) const { return page.ActCount() != seen; }
    void MarkSeen(const engine::WebView& page) { seen = page.ActCount(); }
    /// Returns true if there was a new act, and marks it as seen.
    bool TakeNew(const engine::WebView& page)
    {
        const bool any = AnyNew(page);
        MarkSeen(page);
        return any;
    }
};

} // namespace rvx
