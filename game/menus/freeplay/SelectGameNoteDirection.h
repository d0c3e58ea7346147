/// Lets the player choose whether notes fall or rise, for songs that offer both. Rising notes may first have to be
/// unlocked with an advertisement, once for each song and mode. The choice is stored and also holds for other songs.
/// Without a song, nothing has to be unlocked.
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
    engine::Ref<SongUI> songUI; ///< rising notes are unlocked for its game mode

    /// Returns true if the player chose rising notes last, for any song. The choice is stored.
    static bool IsUpwardWanted();
    /// Returns true if rising notes are chosen, and the song offers them, and they are unlocked for it.
    static bool IsUpward(const Song& song, GameMode mode);

    void Init(SongRef shown, engine::Ref<SongUI> row);
    bool IsUpward() const; ///< for the song that is shown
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
