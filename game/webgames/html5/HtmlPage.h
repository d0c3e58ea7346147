/// Loads games that consist of one HTML file, which is delivered with the program or downloaded.
#pragma once

#include "engine/base/Result.h"
#include "engine/object/Routine.h"
#include "game/content/Html5GameData.h"

#include <memory>
#include <string>

namespace rvx::HtmlPage {

/// Returns the address under which a file from this device is shown. Each file gets an origin of its own, and so its
/// own stored data.
std::string LocalAddress(const std::string& file);
/// Returns the file from which the game's LocalAddress is made. This is the file with which the game was first opened,
/// so that a corrected page at a new address still finds the stored data.
std::string FirstFileOf(const Html5GameData& game);
/// Reads a page that is delivered with the program. `path` is relative to the folder of the delivered files.
engine::Result<std::string> ReadDelivered(const std::string& path);
/// Loads the game's page into `page`, and downloads it if needed. The loading screen shows the progress. If the page
/// isn't available, `page` stays empty.
engine::Routine Load(std::shared_ptr<Html5GameData> game, std::shared_ptr<std::string> page);
/// Asks the server for a newer page each time. If that fails, an older copy stays in use, so check IsAvailable()
/// afterwards.
engine::Routine Download(std::shared_ptr<Html5GameData> game);

} // namespace rvx::HtmlPage
