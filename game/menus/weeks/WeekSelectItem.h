/// What the story's screen shows of one week: the names of its songs, and the place where they are sung, alive behind
/// the interface. A week's own one is the template weekselect/<week id>; those from a server share
/// weekselect/Elsewhere.
#pragma once

#include "engine/ui/Label.h"
#include "game/chart/Song.h"
#include "game/sound/BPMTick.h"
#include "game/stage/characters/Character.h"

namespace rvx {

class WeekSelectItem : public engine::Component {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    std::vector<engine::Ref<engine::Label>> listTrack; ///< one for each song
    std::vector<ObjectRef> listRow;                    ///< around each of these names
    engine::Ref<engine::Label> mod;                    ///< names it where the place has no name; may be missing
    engine::Ref<Character> character;                  ///< whom one sings against; that of the stage when it has one
    ObjectRef stage;                                   ///< a stage's template; may be missing

    /// Names that are too long for their rows move through them.
    void ShowSongs(const std::vector<SongRef>& songs) const;
    /// Everybody on the stage hears the beat.
    void DanceTo(BPMTick& beat) const;

    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    ObjectRef place; ///< the stage that is shown
};

} // namespace rvx
