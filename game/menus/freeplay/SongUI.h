/// A row of a song list: shows one song and does all that can be done with it. Rows are used again for other songs, so
/// whatever waits works on `chosen`, not on what the row shows by then. Rows of other modes override the virtual steps.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/object/Event.h"
#include "engine/object/Routine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/List.h"
#include "game/chart/Song.h"
#include "game/content/downloads/ImageLoader.h"
#include "game/menus/freeplay/NumberSprite.h"
#include "game/menus/home/SelectMode.h"
#include "game/menus/results/HighScore.h"
#include "game/ui/controls/Tabs.h"

namespace rvx {

class ListSongController;
class SelectGameNoteDirection;

class SongUI : public engine::CellView {
public:
    using ObjectRef = engine::Ref<engine::Object>;
    using LabelRef = engine::Ref<engine::Label>;
    using ImageRef = engine::Ref<engine::Image>;
    using Clips = std::vector<engine::AudioClipRef>;

    void Describe(engine::Describer&);

    // What it shows. Anything may be missing in a template but the names, the background and the lock.
    LabelRef indexTxt, songNameTxt, singerTxt;
    ImageRef cover;  ///< the song's picture
    ImageRef avatar; ///< who sings the player's part
    engine::Ref<TabHeader> favoriteStar;
    ObjectRef unlockGroup; ///< shown while the song is open
    ObjectRef iconLock, unlockButton, unlockByCoinObject;
    LabelRef numAdsRemainText, numCoinNeedText;
    ImageRef mainBackground;
    std::vector<engine::Color> backgroundColor; ///< locked, open
    ImageRef tabHeader;
    ObjectRef songOption;
    engine::Ref<ImageLoader> backgroundPicture; ///< from the song's address
    ObjectRef downloadButton, iconLoading;
    engine::Ref<engine::Button> songLeaderboardButton;
    ObjectRef songLeaderBoardIcon;
    engine::Ref<HighScore> highScore;
    ObjectRef gNewIcon;
    engine::Ref<NumberSprite> numberSpriteWeek, numberSpriteDifficulty, numberSpriteBPM;
    ObjectRef btnPreviewMusic, btnPreviewRecorded;
    ImageRef ratingImage, animRatingImage;
    std::vector<engine::SpriteRef> ratingSprites; ///< by rating, as are the sounds
    Clips ratingSoundIn, ratingSoundOut;
    engine::Ref<SelectMode> selectMode;                           ///< none: the difficulty chosen elsewhere
    engine::Ref<SelectGameNoteDirection> selectGameNoteDirection; ///< may be none

    SongRef song;
    std::string songID;
    GameMode gameMode = GameMode::FreePlay; ///< set before SetInfo: flags and prices are kept by mode
    int totalNumAdsToUnlock = 0, numAdsRemain = 0;
    bool isUnlocked = false;
    engine::Ref<ListSongController> listSongController;
    engine::Event<> onClickSong; ///< something was begun here

    virtual void SetInfo(std::string number, SongRef newSong, int stars, int adsLeft, bool isFavourite, bool unlocked,
                         int adsToUnlock, engine::Ref<ListSongController> list);
    /// With what is stored of the song in this mode.
    void ShowSong(GameMode mode, std::string number, SongRef newSong, engine::Ref<ListSongController> list);
    void RefreshCellView() override;
    void updateSongStatus(bool unlocked, int adsLeft);
    void SetRating(int rating);
    /// Flies in large, lands with a knock, then the badge shows it.
    void DisplayRatingAnimation(std::function<void()> done, int rating);
    void AllowSongLeaderboard(std::function<void(SongRef)> show);
    void ShowLeaderBoard() {}

    void toggleLikeSong();
    void OnClickLikeSong() { MarkFavourite(true); }
    void OnClickDislikeSong() { MarkFavourite(false); }
    void OnClickPreviewSong();
    void OnClickPreviewRecorded();
    void OnClickCustomSongOptionPopup();

    // From here on: SongPlay.cpp and SongUnlock.cpp

    /// What a press was meant for. Prices are those that the player saw.
    struct Choice {
        SongRef song;
        GameMode mode = GameMode::FreePlay;
        int coins = 0;
        int adsToUnlock = 0;
    };
    Choice chosen;

    void Play();
    void PlaySong(SongRef wanted); ///< also one that the row has shown before
    void OnBtnPlayClick();
    void viewAdsToUnlock();
    void OnClickUnlockByCoin();
    void DownloadSong();

    void PlayLoadedSong();
    virtual void StartSong();
    virtual void LoadGameScene();
    engine::Routine LoadSceneRoutine();
    virtual void ShowUnlockAd();
    virtual void StartDownloadSong(SongRef wanted);
    virtual bool EndLoadingAfterPrepare() const { return false; }

protected:
    /// False while another song is on its way: the first press wins.
    static bool BeginEntering();
    /// Before a panel that asks for more: other songs can be chosen again.
    static void EndEntering();
    /// How many advertisements are left.
    virtual int CountAdOf(const Choice& watched);
    virtual std::string WatchAdsEvent() const { return "FreePlay:WatchAds:" + chosen.song->id; }

    /// Everything on the way to a play up to the loading of its scene, the same for most modes.
    void BeginPlay(std::string_view eventName);
    /// The song could not be entered: the list can be used again.
    static void StayInList();

private:
    void ShowDownloadState();
    void ShowNumbers();
    void ShowBackgroundPicture();
    void MarkFavourite(bool isFavourite);
    void GoOnInList();

    bool Choose();
    engine::Ref<engine::Component> Host();
    engine::Routine PrepareSongRoutine(void (SongUI::*onPrepared)());
    void OnSongPrepared();
    void OnUnlockAdRewarded();
    void CountAd(bool playsAfterwards);
    void OnCoinUnlockPrepared();
};

} // namespace rvx
