/// What other subjects add to the first screens. Each sets its own functions; steps that nobody provides are passed
/// over, so the program starts without any of them.
#pragma once

#include "engine/object/Event.h"
#include "engine/object/Routine.h"
#include "game/webgames/Html5GameData.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace rvx {

struct HomeServices {
    using Call = std::function<void()>;
    using Question = std::function<bool()>;

    // At the start of the program
    static inline Call createDebugPanel;
    static inline std::function<engine::Routine()> findCountry; ///< and stores it
    static inline Call askForTracking;
    static inline std::function<void(Call loaded)> loadOpenAd;
    static inline Call showOpenAd;

    // The film after the start
    static inline Call preloadIntro, playIntro;
    static inline Question hasIntro, isIntroLoaded;

    // Web games. A game record with an address is a valid one.
    using Game = std::shared_ptr<Html5GameData>;
    using OnStatus = std::function<void(std::string_view)>;
    /// Fills in the portal when the catalogue has one. Always ends.
    static inline std::function<engine::Routine(Game portal, OnStatus onStatus)> findPortal;
    static inline std::function<std::string()> portalAddress; ///< without a portal of its own
    static inline std::function<Game(const std::string& link)> gameOfLink;

    // Links that open the program, or reach it while it runs
    static inline std::function<std::string()> pendingLink; ///< "" when there is none
    static inline Call clearPendingLink;
    static inline engine::Event<std::string> linkReceived;

    /// The ranking of players and the cloud hear that somebody is here.
    static inline Call updatePlayerInfo;
    static inline Call checkForUpdate; ///< may force one

    /// How the web shell opens the portal: testers may have set another address.
    static Game PortalLaunch(const Game& portal);
};

} // namespace rvx
