/*
 * Receives links from the engine, splits them into their parts and passes them on. OnCreated
 * subscribes to links that arrive while the game runs and then handles the one that launched it.
 * Both go through HandleLink, which stores the link and raises AppLinkReceived, so a screen can
 * either listen or fetch the pending link later.
 */
#include "game/core/AppLinkService.h"

#include "engine/base/Log.h"
#include "engine/base/Unicode.h"
#include "engine/base/Uri.h"
#include "engine/input/Links.h"
#include "engine/object/Describe.h"
#include "game/data/DebugLog.h"

namespace rvx {

using namespace engine;

DESCRIBE(AppLinkService) {}

std::optional<AppLinkPayload> AppLinkPayload::ParseUrl(const std::string& link)
{
    const std::optional<Uri> uri = Uri::Parse(link);
    if (!uri)
        return {};
    AppLinkPayload payload{link, uri->scheme, uri->host, uri->path, {}};
    std::string query = uri->query.value_or("");
    // If the query is empty or consists only of question marks, the search returns npos and
    // everything is erased.
    query.erase(0, query.find_first_not_of('?'));
    for (const std::string& piece : Split(query, "&")) {
        // Only the first "=" separates: "a=1=2" gives a the value "1=2". A piece without "=" gets
        // an empty value, and one without a name is skipped.
        const size_t end = std::min(piece.find('='), piece.size());
        if (const std::string name = UnescapeUri(piece.substr(0, end)); !name.empty())
            payload.Query[name] = end < piece.size() ? UnescapeUri(piece.substr(end + 1)) : "";
    }
    return payload;
}

std::string AppLinkPayload::GetQueryValue(const std::string& key, const std::string& fallback) const
{
    const auto found = Query.find(key);
    // A key that is present with an empty value returns "", not the fallback.
    return key.empty() || found == Query.end() ? fallback : found->second;
}

void AppLinkService::OnCreated()
{
    // A surplus instance stops here. Otherwise each link would be handled once per instance.
    if (!EnsureSingleInstance())
        return;
    LinksToUs::activated.Add(this, [](const std::string& link) { HandleLink(link, "resume"); });
    // The launch link is emptied as it is read, so a service that is created later doesn't handle
    // it again.
    if (const std::string launch = std::exchange(LinksToUs::launch, ""); !launch.empty())
        HandleLink(launch, "cold_start");
}

void AppLinkService::HandleLink(const std::string& link, std::string_view source)
{
    std::optional<AppLinkPayload> payload = AppLinkPayload::ParseUrl(link);
    if (!payload)
        return LogWarning("AppLinkService ignored invalid url: {}", link);
    // Stored before the event is raised, so that listeners can already consume the pending link.
    // An invalid link has returned above and leaves both values as they were.
    lastPayload = pendingPayload = payload;
    // Only logged in debug mode, because the query may contain secrets.
    DebugLog::Log("AppLinkService received url from {}: {} host={} path={}", source, link, payload->Host,
                  payload->Path);
    AppLinkReceived.Raise(*payload);
}

} // namespace rvx
