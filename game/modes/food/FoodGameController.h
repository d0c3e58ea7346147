/// The play in the kitchen. Under each lid is a singer with a part of a song. After the song, the player's singer can
/// eat the dish on the plate. Hits don't restore health, only dishes do.
#pragma once

#include "game/modes/food/Disk.h"
#include "game/play/GameController.h"
#include "game/play/hud/GameUI.h"
#include "game/stage/WidePlace.h"

namespace engine {
class Image;
class VideoPlayer;
} // namespace engine

namespace rvx {

class FoodGameController : public GameController {
public:
    using DiskRef = engine::Ref<Disk>;
    using Foods = std::vector<std::shared_ptr<Food>>;
    using FilmRef = engine::Ref<engine::VideoPlayer>;

    void Describe(engine::Describer&);

    static constexpr std::string_view MostDishes = "disk"; ///< key of the best score: the most dishes in one dinner

    ObjectRef boxSquarePrefabDefault, boxSquareLongPrefabDefault; ///< used if neither the stage nor the theme has notes
    std::vector<DiskRef> disks;
    CharacterRef defaultPlayer;    ///< the player's singer, who stands at the table
    std::vector<SongRef> songPool; ///< songs that weren't put on a plate yet
    DiskRef currentDisk;           ///< the plate whose song is loading, playing, or has just ended; else null
    FilmRef videoPlayerEat, videoPlayerEnter, videoPlayerEndGame;
    engine::Ref<engine::Image> helping; ///< the dish, drawn over the film in which it is eaten
    Foods listFoodDefault;
    ObjectRef pauseButton;
    int songAssignCount = 0;
    Objects playObjects;                  ///< visible during a song
    Objects tableObjects;                 ///< visible between songs
    engine::Ref<engine::Label> dishCount; ///< part of the table's display
    /// Places of Pip and the middle plate during a song in a wide window, so that neither stands behind the notes.
    engine::Vec2 playerBesideNotes, plateBesideNotes;

    // The table: FoodTable.cpp

    void OnDiskClicked(DiskRef disk);
    /// Returns a line break and a text with the number of dishes eaten, and the highest number in one dinner.
    static std::string DishLine();
    /// Returns the dish whose colour is nearest to the opponent's health bar. If the opponent has no colour, returns
    /// any dish.
    static std::shared_ptr<Food> GetFood(const Foods& foods, const MapData& map);

    void initGame(SongRef song, std::string, int) override;
    engine::Routine PlayStartAnimations() override;
    void SkipAnimation() override;
    void ResumeGame() override;
    void GoToWinResult() override; ///< goes back to the table after a song
    void DebugNextGame(int index) override;

    // A song on its plate: FoodSong.cpp

    engine::Routine PrepareLevel(SongRef song) override;
    void OnMapNotFound(const SongRef& song) override;
    void OnMapDataLoaded(MapRef map) override;
    engine::Routine LoadMyPlayer(MapRef songMap) override;
    engine::Routine LoadGFPlayer(MapRef) override { co_return; } ///< she isn't visible in the kitchen
    engine::Routine LoadOPPlayer(MapRef songMap) override;
    engine::Routine LoadNoteTheme() override;
    engine::Routine PreloadVideos() override { co_return; }
    engine::Routine PlayIntroZoom() override { co_return; }
    void ApplyCharacterSwap(SongRef song) override;
    void ApplyDifficultyConfig(Difficulty difficulty) override;
    void FitCameras() override;
    void OnLateFrame() override;
    void FocusCharacter(CharacterRef) override {}

    // Health, which only dishes restore, and the end of the run

    void HandleTouchSuccessNote(NoteRef) override {}
    bool IsUnDying() override { return false; }
    void ShowGameOver() override { CheckAndShowRevivalPopup(); }
    float GetRevivalHealth(bool half) override { return half ? 15 : 30; }
    void Revival(bool half) override;
    void GoToResultScreen(PlayResult result) override;
    engine::Routine GoToHomeRoutine() override;
    void GrantSongCoins(PlayResult) override {}
    void PushFinishedGameActivity() override {}
    void RecordChallengeFailure() override {}
    /// Hits are counted, but their judgement isn't shown.
    engine::Ref<TextScoreBonusEffect> SpawnTextScoreBonusEffect(engine::Ref<TextScoreBonusEffect>) override
    {
        return {};
    }

private:
    bool RandomDisks();
    void AssignRandomSong(Disk& disk);
    void OpenTable();
    void ShowTable(bool isShown);
    void ShowDishCount();
    void ClearPlate();
    void OpenDisk(DiskRef disk);
    engine::Routine EnsureSongMapRoutine(DiskRef disk);
    void EatFood(DiskRef disk);
    engine::Routine PlayEatVideoRoutine();
    engine::Routine PlayFilm(FilmRef film);

    bool EnterStage(const Song& song);
    void FitWindow();
    void MoveToTable();
    void MakeWayForNotes(const Disk& open);
    int GetFoodHealth() const;
    void SetUpHealth(bool isFirstSong, float health);

    bool isEating = false;
    float designCameraSize = 0, designMapSize = 0, fittedAspect = 0, fittedRoom = 0;
    float nearness = 0; ///< 0: as in the last picture of the first film, 1: arranged for the window
    std::vector<engine::Ref<WidePlace>> places;
};

/// The display of the kitchen. Its song information is that of the song on the plate.
class FoodGameUI : public GameUI {
public:
    void Describe(engine::Describer&);

protected:
    SongRef ShownSong() const override;
};

} // namespace rvx
