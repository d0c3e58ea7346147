/// The data that is needed to start a web game: its files or its address, and the banner that stands for it in lists.
#pragma once

#include "engine/base/Dates.h"
#include "engine/base/Result.h"

#include <string>

namespace engine {
class Describer;
}

namespace rvx {

struct Html5GameData {
    void Describe(engine::Describer&);

    bool isStreamming = false;    ///< delivered with the program
    bool useWebShell = false;     ///< runs in the web shell instead of the screen for single games
    bool loadUrlDirectly = false; ///< the web shell opens the address instead of downloaded files
    std::string gameId;
    std::string fileUrl;
    std::string launchQuery;
    std::string bannerUrl;
    std::string bannerText;
    std::string bannerId;
    std::string createdDate;
    /// "portrait", "any", or else wide; only for songs that are web games of one page
    std::string preferredOrientation;

    bool isNew = false; ///< a download has just ended, so the next start doesn't begin another

    std::string LocalFilePath() const; ///< path of the downloaded file
    bool IsAvailable() const;          ///< true if the game can start without a download
    engine::DateTime CreatedDate() const;
};

/// Returns an error if the file is no web game. Downloads check this, because servers that require a sign-in answer
/// with a page too, which must not be stored as the game.
engine::Outcome CheckGamePage(const std::string& file);
bool AsksForSignIn(const std::string& page);

} // namespace rvx
