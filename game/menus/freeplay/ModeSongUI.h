/// Song rows for other game modes. They differ in what they ask before a song, and in what they store about it.
#pragma once

#include "game/menus/freeplay/SongUI.h"

namespace rvx {

class ShottingGameSongUI : public SongUI {
public:
    void Describe(engine::Describer&);
    void StartSong() override { BeginPlay("ShootingGameFreePlay:PlaySong:"); }

protected:
    std::string WatchAdsEvent() const override { return "ShottingGameFreePlay:WatchAds:" + chosen.song->id; }
};

/// Before the song, asks the two players who sings which part.
class TwoJivlerSongUI : public SongUI {
public:
    void Describe(engine::Describer&);
    void SetInfo(std::string number, SongRef newSong, int stars, int adsLeft, bool isFavourite, bool unlocked,
                 int adsToUnlock, engine::Ref<ListSongController> list) override;
    void StartSong() override;
    void StartPlaySong();
    bool EndLoadingAfterPrepare() const override { return true; }

protected:
    std::string WatchAdsEvent() const override { return "TwoJivlerFreePlay:WatchAds:" + chosen.song->id; }
};

/// Before the song, asks how to touch the lanes in landscape, and may offer to unlock rising notes with an
/// advertisement.
class GameLandscapeSongUI : public SongUI {
public:
    void Describe(engine::Describer&);
    void StartSong() override;
    void StartPlaySong();
    bool EndLoadingAfterPrepare() const override { return true; }
};

/// Stores unlocked songs and scores for each singer separately.
class CharacterTestSongUI : public SongUI {
public:
    void Describe(engine::Describer&);

    std::string testCharacter; ///< the singer's id

    /// Must be called before SetInfo.
    void SetCurrentCharacter(std::string characterId) { testCharacter = std::move(characterId); }
    void SetInfo(std::string number, SongRef newSong, int stars, int adsLeft, bool isFavourite, bool unlocked,
                 int adsToUnlock, engine::Ref<ListSongController> list) override;
    void StartSong() override { BeginPlay("CharacterTestFreePlay:PlaySong:"); }

protected:
    int CountAdOf(const Choice& watched) override;
    std::string WatchAdsEvent() const override
    {
        return "CharacterTest:WatchAds:" + testCharacter + ":" + chosen.song->id;
    }
};

/// Songs are always played on hard.
class CharacterTestSongUIV2 : public SongUI {
public:
    void Describe(engine::Describer&);
    void StartSong() override;

protected:
    std::string WatchAdsEvent() const override { return "CharacterTestV2:WatchAds:" + chosen.song->id; }
};

} // namespace rvx
