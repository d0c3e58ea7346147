/// Lets a song's notes fall or rise, for songs that offer both. Rising ones may cost an advertisement, once for each
/// song and mode.
#pragma once

#include "game/ads/AdReward.h"
#include "game/chart/Song.h"
#include "game/ui/controls/Tabs.h"

namespace rvx {

class SongUI;

class SelectGameNoteDirection : public engine::Component {
public:
    void Describe(engine::Describer&);

    /// Stays when another song is shown, and for the next visit.
    static inline NoteDirection noteDirection = NoteDirection::UP_TO_DOWN;
    engine::Ref<TabHeader> tabNoteDown, tabNoteUp;
    engine::Ref<engine::Object> iconNoteUpLock;
    SongRef song;
    engine::Ref<SongUI> songUI; ///< its mode is the one that is opened

    void Init(SongRef shown, engine::Ref<SongUI> row);
    bool IsUpward() const; ///< for the song shown, which may not offer what was chosen for another one
    void SelectGameNoteDown();
    void SelectGameNoteUp();
    void SwapGameNote();

private:
    bool IsNoteUpUnlocked() const;
    void Choose(NoteDirection direction);
    void Unlock();

    AdReward ad;
};

} // namespace rvx
