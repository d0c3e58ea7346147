/// Labels and notices about versions: the number of this one, and a notice if the story of a week continues in another
/// program.
#pragma once

#include "engine/ui/Label.h"
#include "game/menus/results/ResultPorts.h"

#include <string>
#include <string_view>

namespace rvx {

/// Belongs in a result scene that should offer the other program.
class NoticeNewVersionController : public engine::Component, public INewVersionNotice {
public:
    void Describe(engine::Describer&);

    static bool HasNewVersionOfWeek(std::string_view weekId);
    static bool HasNewVersionOfSong(const Song& song) { return HasNewVersionOfWeek(song.weekId); }
    void CheckAndShowNewGameVersionPopup(SongRef song, const std::string& url, std::function<void()> goOn) override;

    void OnCreated() override { INewVersionNotice::current = this; }
};

class GameVersionInfo : public engine::Component {
public:
    void Describe(engine::Describer&);
    engine::Ref<engine::Label> gameVersionText;
    void OnStarted() override;
};

} // namespace rvx
