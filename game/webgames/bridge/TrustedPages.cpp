#include "game/webgames/bridge/TrustedPages.h"

#include "engine/base/Json.h"
#include "engine/base/Uri.h"

namespace rvx {

using namespace engine;

std::string TrustedPages::OriginOf(const std::string& address)
{
    const std::optional<Uri> uri = Uri::Parse(address);
    return uri && uri->IsWeb() && !uri->host.empty() ? uri->Origin() : "";
}

void TrustedPages::Set(const std::vector<std::string>& addresses)
{
    origins.clear();
    for (const std::string& address : addresses)
        if (const std::string origin = OriginOf(address); !origin.empty())
            origins.insert(origin);
    loadsSinceOpening = 0;
}

void TrustedPages::OnLoadStarted()
{
    if (loadsSinceOpening >= 0)
        ++loadsSinceOpening;
}

void TrustedPages::OnLoadFinished(const std::string& address)
{
    const bool isOurs = loadsSinceOpening == 0 || loadsSinceOpening == 1;
    loadsSinceOpening = -1;
    if (const std::string origin = OriginOf(address); isOurs && !origin.empty())
        origins.insert(origin);
}

std::string TrustedPages::Guard(const std::string& script) const
{
    Json list = Json::List();
    for (const std::string& origin : origins)
        list.Add(origin);
    return "if(" + list.Write() + ".includes(window.origin)){" + script + "}";
}

} // namespace rvx
