/// The kitchen. Under each lid waits a singer with a stretch of a song; who gets through it eats what is left on the
/// plate. Hits bring no health here: only dishes do.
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

    static constexpr std::string_view MostDishes = "disk"; ///< of one dinner, among the best scores

    ObjectRef boxSquarePrefabDefault, boxSquareLongPrefabDefault; ///< when neither stage nor theme has notes
    std::vector<DiskRef> disks;
    CharacterRef defaultPlayer;    ///< stands at the table
    std::vector<SongRef> songPool; ///< not dealt yet
    DiskRef currentDisk;           ///< whose song loads, plays, or has just ended
    FilmRef videoPlayerEat, videoPlayerEnter, videoPlayerEndGame;
    engine::Ref<engine::Image> helping; ///< the dish over the film of eating
    Foods listFoodDefault;
    ObjectRef pauseButton;
    int songAssignCount = 0;
    Objects playObjects;                  ///< there while a song is played
    Objects tableObjects;                 ///< there while none is
    engine::Ref<engine::Label> dishCount; ///< among them
    /// Where Pip and the middle plate are in a wide window while somebody sings: nobody stands behind the notes.
    engine::Vec2 playerBesideNotes, plateBesideNotes;

    // The table: FoodTable.cpp

    void OnDiskClicked(DiskRef disk);
    /// A line that tells how many were eaten, and the most of one dinner.
    static std::string DishLine();
    /// The one whose colour is nearest to the opponent's.
    static std::shared_ptr<Food> GetFood(const Foods& foods, const MapData& map);

    void initGame(SongRef song, std::string text, int number) override;
    engine::Routine PlayStartAnimations() override;
    void SkipAnimation() override;
    void ResumeGame() override;
    void GoToWinResult() override; ///< the song is over: back to the table
    void DebugNextGame(int index) override;

    // A song on its plate: FoodSong.cpp

    engine::Routine PrepareLevel(SongRef song) override;
    void OnMapNotFound(const SongRef& song) override;
    void OnMapDataLoaded(MapRef map) override;
    engine::Routine LoadMyPlayer(MapRef songMap) override;
    engine::Routine LoadGFPlayer(MapRef) override { co_return; } ///< nobody sees her
    engine::Routine LoadOPPlayer(MapRef songMap) override;
    engine::Routine LoadNoteTheme() override;
    engine::Routine PreloadVideos() override { co_return; }
    engine::Routine PlayIntroZoom() override { co_return; }
    void ApplyCharacterSwap(SongRef song) override;
    void ApplyDifficultyConfig(Difficulty difficulty) override;
    void FitCameras() override;
    void OnLateFrame() override;
    void FocusCharacter(CharacterRef) override {}

    // Health comes from dishes, and the run ends without it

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
    /// Hits are counted, not praised.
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
    void ComeNear();
    void MakeWayForNotes(const Disk& open);
    int GetFoodHealth() const;
    void SetUpHealth(bool isFirstSong, float health);

    bool isEating = false;
    float designCameraSize = 0, designMapSize = 0, fittedAspect = 0, fittedRoom = 0;
    float nearness = 0; ///< 0 as the first film ends, 1 when everything has its place in the window
    std::vector<engine::Ref<WidePlace>> places;
};

/// The line of figures names the song on the plate.
class FoodGameUI : public GameUI {
public:
    void Describe(engine::Describer&);

protected:
    SongRef ShownSong() const override;
};

} // namespace rvx
