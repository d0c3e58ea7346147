/// How one song is to be played: by whom, how hard, only a part of it, or by itself. Plain plays start at once; options
/// may have to be opened first, by one advertisement for each song.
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

    ObjectRef container;                          ///< all that is seen
    std::vector<ObjectRef> singerRows;            ///< only for songs in which both sides sing
    ImageRef character1Enable, character1Disable; ///< the song's own singer, chosen and not
    ImageRef character2Enable, character2Disable; ///< the opponent
    engine::Ref<SwapCharacterSelect> sides;       ///< asks for what opens the opponent; may be missing
    ObjectRef noteUpEnable, noteDownEnable, botPlayEnable;
    engine::Ref<engine::Button> noteUpButton;
    engine::Ref<SelectMode> selectMode;
    engine::Ref<engine::InputField> startTime, endTime; ///< seconds; empty: the song's own
    ObjectRef buttonPlay, buttonPlayByAds;
    ObjectRef buttonStory; ///< for songs that it tells
    engine::Ref<engine::Label> guideText;
    ObjectRef downloadButton, iconLoading, redownloadButton; ///< may be missing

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
    void OpenStoryMode(); ///< at the song's week
    void DownloadSong();  ///< for an advertisement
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
    void Stay(); ///< the song can't be played
    engine::Routine LoadGameScene();

    Difficulty listDifficulty = Difficulty::normal; ///< chosen for all songs
    bool isEntering = false;                        ///< the first press wins
};

} // namespace rvx
