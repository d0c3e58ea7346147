/*
 * Turns a link into the data with which the web shell opens a game. TryResolveLaunch checks for
 * "d", lets ResolveEntry choose the entry and adds the query from BuildLaunchQuery. TellMissing
 * applies the same check for "d", so other links cause no message.
 */
#include "game/webgames/entries/WebGameDeepLinkResolver.h"

#include "engine/base/Unicode.h"
#include "engine/base/Uri.h"
#include "game/core/language/TextTranslator.h"
#include "game/ui/dialogs/CommonPopup.h"

namespace rvx {

using namespace engine;

static WebGameEntryRef ResolveEntry(const AppLinkPayload& link, const WebGameDeepLinkResolver::CatalogRef& catalog,
                                    const WebGameEntryRef& fallback, const WebGameEntryRef& running)
{
    // Without a catalog the id can't be looked up, so such a link is treated like one without an
    // id.
    const std::string gameId = link.GetQueryValue("g", "");
    if (gameId.empty() || !catalog)
        return running && running->IsValid() ? running : fallback;
    if (WebGameEntryRef game = catalog->FindByGameId(gameId); game && game->IsValid())
        return game;
    // FindByGameId doesn't return the portal, so a fallback with exactly this id is accepted here.
    // Any other fallback would open the wrong game, hence null.
    return fallback && fallback->gameId == gameId ? fallback : nullptr;
}

std::shared_ptr<Html5GameData> WebGameDeepLinkResolver::TryResolveLaunch(const AppLinkPayload& link,
                                                                         const CatalogRef& catalog,
                                                                         const WebGameEntryRef& fallback,
                                                                         const WebGameEntryRef& running)
{
    const WebGameEntryRef entry =
        link.HasQueryKey("d") ? ResolveEntry(link, catalog, fallback, running) : WebGameEntryRef();
    // The fallback is returned unchecked by ResolveEntry and may lack an id or an address.
    if (!entry || !entry->IsValid())
        return nullptr;
    auto launch = std::make_shared<Html5GameData>();
    launch->useWebShell = true;
    launch->gameId = entry->gameId;
    launch->fileUrl = entry->url;
    launch->loadUrlDirectly = entry->loadUrlDirectly;
    launch->launchQuery = BuildLaunchQuery(link);
    return launch;
}

bool WebGameDeepLinkResolver::TellMissing(const AppLinkPayload& link)
{
    if (!link.HasQueryKey("d") || CommonPopup::ins()->IsShown()) // an open dialog comes first
        return false;
    CommonPopup::ins()->Show("", Translated("This game isn't available at the moment."), Translated("OK"),
                             {CommonPopup::ins(), [] { CommonPopup::ins()->Hide(); }});
    return true;
}

std::string WebGameDeepLinkResolver::BuildLaunchQuery(const AppLinkPayload& link)
{
    if (link.Query.empty())
        return "";
    // The map sorts by key, and lower case joins "G" and "g" into one. A link with G=7, x=2 and
    // d=1 gives "d=1&g=7&_wv=1". If neither key is there but others are, "_wv=1" alone is
    // returned.
    std::map<std::string, std::string> kept;
    for (const auto& [key, value] : link.Query)
        if (EqualsIgnoreCase(key, "d") || EqualsIgnoreCase(key, "g"))
            kept[ToLower(key)] = value;
    std::string query;
    for (const auto& [key, value] : kept)
        query += key + "=" + EscapeUri(value) + "&";
    return query + "_wv=1";
}

} // namespace rvx
