/// The pages that may use the bridge: those that the shell itself opens. Other pages may have been opened by a link.
#pragma once

#include "engine/web/WebView.h"

#include <set>
#include <string>
#include <vector>

namespace rvx {

class TrustedPages {
public:
    /// Replaces the trusted pages by these addresses. Called right before the shell opens the first of them.
    void Set(const std::vector<std::string>& addresses);
    /// If the server redirects the first page to another origin, this is trusted too. If the page goes to another
    /// origin later, that isn't trusted.
    void OnLoadStarted();
    void OnLoadFinished(const std::string& address);

    bool Contains(const std::string& address) const { return origins.contains(OriginOf(address)); }
    /// Returns true if the sender may use the bridge. Frames inside a page may not.
    bool MaySpeak(const engine::WebMessage& message) const
    {
        return message.isMainFrame && origins.contains(message.origin);
    }
    /// Returns a script that first checks the page's origin, so that it does nothing if another page has been opened
    /// meanwhile.
    std::string Guard(const std::string& script) const;
    /// Returns the origin of an address, like "https://games.example:81", or "" if it isn't a web address.
    static std::string OriginOf(const std::string& address);

private:
    std::set<std::string> origins;
    int loadsSinceOpening = -1; ///< -1 if the page has already loaded
};

} // namespace rvx
