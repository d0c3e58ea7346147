/// Lets a song's notes fall or rise, for songs that offer both. Rising ones may cost an advertisement, once for each
/// song and mode. Without a song it chooses for all that follow.
#pragma once

#include "game/ads/AdReward.h"
#include "game/chart/Song.h"
#include "game/ui/controls/Tabs.h"

namespace rvx {

class SongUI;

class SelectGameNoteDirection : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<TabHeader> tabNoteDown, tabNoteUp;
    engine::Ref<engine::Object> iconNoteUpLock;
    SongRef song;
    engine::Ref<SongUI> songUI; ///< its mode is the one that is opened

    /// What was chosen last, for whatever song. It is stored.
    static bool IsUpwardWanted();
    /// The song may not offer it, or not yet.
    static bool IsUpward(const Song& song, GameMode mode);

    void Init(SongRef shown, engine::Ref<SongUI> row);
    bool IsUpward() const; ///< for the song shown
    void SelectGameNoteDown();
    void SelectGameNoteUp();
    void SwapGameNote();

    void OnEnabled() override { ShowChoice(); }

private:
    bool IsNoteUpUnlocked() const;
    static void Choose(NoteDirection direction);
    void ShowChoice();
    void Unlock();

    AdReward ad;
};

} // namespace rvx
