/// The part of the story's screen that belongs to one week: the names of its songs, and an animated stage behind the
/// interface. The item of a week is the template weekselect/<week id>. Weeks without one, such as those from a server,
/// use weekselect/Elsewhere.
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
    std::vector<ObjectRef> listRow;                    ///< the rows that contain these names
    engine::Ref<engine::Label> placeName;
    bool isNamedByMod = false;        ///< shows the name of the mod as the name of the place
    engine::Ref<Character> character; ///< the opponent; replaced by the one of the stage
    ObjectRef stage;                  ///< template of a stage; may be null

    /// Shows the names of the songs. Names that are too long for their rows scroll.
    void ShowSongs(const std::vector<SongRef>& songs) const;
    /// Shows the name of the place that will replace this one.
    void ShowNameOf(const WeekSelectItem& next, const std::vector<SongRef>& songs) const;
    /// Makes the singers and everything else on the stage move to the beat.
    void DanceTo(BPMTick& beat) const;

    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    ObjectRef place; ///< the copy of `stage` that is shown
};

} // namespace rvx
