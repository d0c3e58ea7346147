/// Which pages may use the bridge: those that the shell itself opens. A link may have led anywhere.
#pragma once

#include "engine/web/WebView.h"

#include <set>
#include <string>
#include <vector>

namespace rvx {

class TrustedPages {
public:
    /// From now on these and no others. The shell is about to open the first.
    void Set(const std::vector<std::string>& addresses);
    /// Follows the first one where its server leads it, but not where its page goes afterwards.
    void OnLoadStarted();
    void OnLoadFinished(const std::string& address);

    bool Contains(const std::string& address) const { return origins.contains(OriginOf(address)); }
    /// Frames inside a page never may.
    bool MaySpeak(const engine::WebMessage& message) const
    {
        return message.isMainFrame && origins.contains(message.origin);
    }
    /// The same script, but it does nothing when another page has taken the place of ours meanwhile.
    std::string Guard(const std::string& script) const;
    /// "https://games.example:81"; "" for what has none.
    static std::string OriginOf(const std::string& address);

private:
    std::set<std::string> origins;
    int loadsSinceOpening = -1; ///< -1: it has arrived
};

} // namespace rvx
