/// Games that are one HTML file: delivered with the program, or downloaded and kept.
#pragma once

#include "engine/base/Result.h"
#include "engine/object/Routine.h"
#include "game/content/Html5GameData.h"

#include <memory>
#include <string>

namespace rvx::HtmlPage {

/// The address under which a page from this device is shown: each has an origin of its own, and so its own stored data.
std::string LocalAddress(const std::string& file);
/// The file whose address a game's page has: that of its first day, so that a corrected one finds what it has stored.
std::string HomeOf(const Html5GameData& game);
/// Its place is seen from the delivered files.
engine::Result<std::string> ReadDelivered(const std::string& path);
/// The loading screen shows how far it is. The page stays empty when it can't be had.
engine::Routine Load(std::shared_ptr<Html5GameData> game, std::shared_ptr<std::string> page);
/// Asks for a newer one each time. What is there afterwards counts.
engine::Routine Download(std::shared_ptr<Html5GameData> game);

} // namespace rvx::HtmlPage
