/// What starting a web game takes: its files or its address, and the banner it is shown with.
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
    bool loadUrlDirectly = false; ///< the shell opens the address itself
    std::string gameId;
    std::string fileUrl;
    std::string launchQuery;
    std::string bannerUrl;
    std::string bannerText;
    std::string bannerId;
    std::string createdDate;
    std::string preferredOrientation; ///< of a song that is a game of one page: "portrait" or "any"; others lie

    bool isNew = false; ///< its file has just come

    std::string LocalFilePath() const; ///< of the downloaded file
    bool IsAvailable() const;          ///< without a download
    engine::DateTime CreatedDate() const;
};

/// For downloads: servers that want a sign-in first answer with a page as well, and it must not be kept as the game.
engine::Outcome CheckGamePage(const std::string& file);
bool AsksForSignIn(const std::string& page);

} // namespace rvx
