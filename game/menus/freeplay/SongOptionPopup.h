/// The dialog with the options for playing one song: singer, direction of the notes, difficulty, only a part of the
/// song, and automatic play. Without changed options the song starts at once. Changed options may first have to be
/// unlocked with an advertisement, once for each song and mode.
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "game/menus/collections/SwapCharacterSelect.h"
#include "game/menus/freeplay/SongServices.h"
#include "game/menus/home/SelectMode.h"

namespace rvx {

class SongOptionPopup : public engine::Component, public ISongOptions {
public:
    using ObjectRef = engine::Ref<engine::Object>;
    using ImageRef = engine::Ref<engine::Image>;

    void Describe(engine::Describer&);

    static inline engine::Ref<SongOptionPopup> ins;

    ObjectRef container;                          ///< everything that is visible
    std::vector<ObjectRef> singerRows;            ///< only for songs in which both sides sing
    ImageRef character1Enable, character1Disable; ///< the player's singer, while selected and while not
    ImageRef character2Enable, character2Disable; ///< the opponent, likewise
    engine::Ref<SwapCharacterSelect> sides;       ///< asks for the advertisement that unlocks the opponent; may be null
    ObjectRef noteUpEnable, noteDownEnable, botPlayEnable;
    engine::Ref<engine::Button> noteUpButton;
    engine::Ref<SelectMode> selectMode;
    engine::Ref<engine::InputField> startTime, endTime; ///< in seconds; empty for the whole song
    ObjectRef buttonPlay, buttonPlayByAds;
    ObjectRef buttonStory; ///< for songs that are part of the story
    engine::Ref<engine::Label> guideText;
    ObjectRef downloadButton, iconLoading, redownloadButton; ///< may be null

    bool isSwapCharacter = false, isNoteUp = false, isBotPlay = false;
    SongRef song;
    GameMode gameMode = GameMode::FreePlay;

    void Show(SongRef newSong, GameMode mode) override;
    void Hide();

    void OnSelectCharacter1() { SelectCharacter(false); }
    void OnSelectCharacter2() { SelectCharacter(true); }
    void TakeSide() { SelectCharacter(sides->isSwapCharacter); }
    void OnSelectNoteUp() { SelectDirection(true); }
    void OnSelectNoteDown() { SelectDirection(false); }
    void OnSelectBotPlay();
    void OnStartEndTimeValueChanged() { UpdatePlayButtons(); }
    void OnResetAll();

    void Play();
    void PlayWithAds();
    void OpenStoryMode(); ///< opens the week of the song
    void DownloadSong();  ///< after an advertisement
    void ReDownloadSong();

    void OnCreated() override;

private:
    void SelectCharacter(bool isOpponent);
    void SelectDirection(bool isUp);
    bool ChangesPlay() const;
    bool HasCustomOptions() const;
    void UpdatePlayButtons();
    void ShowDownloadButtons();
    void OnPlayAdRewarded();
    engine::Routine FetchAndStart();
    void StartGame();
    void Stay(); ///< returns to the dialog if the song can't be played
    engine::Routine LoadGameScene();

    Difficulty listDifficulty = Difficulty::normal; ///< the difficulty outside this dialog
    bool isEntering = false;                        ///< a song is being started, further presses are ignored
};

} // namespace rvx
