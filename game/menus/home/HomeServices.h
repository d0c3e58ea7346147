/// What other subjects add to the first screens. Each enters itself; steps that nobody provides are passed over, so the
/// program starts without any of them.
#pragma once

#include "engine/object/Routine.h"
#include "game/content/Html5GameData.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace rvx {

/// What only testers see.
struct DebugTools {
    static inline void (*create)() = nullptr; ///< at each visit of the home screen
};

class ITrackingQuestion {
public:
    virtual ~ITrackingQuestion() = default;
    virtual void Ask() = 0;

    static inline engine::Ref<ITrackingQuestion> current;
};

/// A game record with an address is a valid one.
class IWebGames {
public:
    using Game = std::shared_ptr<Html5GameData>;
    using OnStatus = std::function<void(std::string_view)>;

    virtual ~IWebGames() = default;
    /// Fills in the portal when the catalogue has one. Always ends.
    virtual engine::Routine FindPortal(Game portal, OnStatus onStatus) = 0;
    virtual std::string PortalAddress() const = 0; ///< without a portal of its own
    virtual Game GameOfLink(const std::string& link) const = 0;

    static inline engine::Ref<IWebGames> current;
    /// How the web shell opens the portal: testers may have set another address.
    static Game PortalLaunch(const Game& portal);
};

/// The ranking of players and the cloud hear that somebody is here.
class IPlayerPresence {
public:
    virtual ~IPlayerPresence() = default;
    virtual void Update() = 0;

    static inline engine::Ref<IPlayerPresence> current;
};

} // namespace rvx
