/// A row of a song list. Shows one song, and handles everything that the player can do with it. Rows are reused for
/// other songs. Therefore, code that runs after a wait uses `chosen`, because the row may show another song by then.
/// Rows of other game modes override the virtual functions.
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

    // Parts of the row. A template needs songNameTxt, and mainBackground if it has animRatingImage. The others may be
    // null.
    LabelRef indexTxt, songNameTxt, singerTxt;
    ImageRef cover;  ///< the song's picture
    ImageRef avatar; ///< the singer of the player's part
    engine::Ref<TabHeader> favoriteStar;
    ObjectRef unlockGroup; ///< shown while the song is unlocked
    ObjectRef iconLock, unlockButton, unlockByCoinObject;
    LabelRef numAdsRemainText, numCoinNeedText;
    ImageRef mainBackground;
    std::vector<engine::Color> backgroundColor; ///< while locked, while unlocked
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
    std::vector<engine::SpriteRef> ratingSprites; ///< indexed by rating, like the sounds below
    Clips ratingSoundIn, ratingSoundOut;
    engine::Ref<SelectMode> selectMode;                           ///< if null, the difficulty is chosen elsewhere
    engine::Ref<SelectGameNoteDirection> selectGameNoteDirection; ///< may be null

    SongRef song;
    std::string songID;
    GameMode gameMode = GameMode::FreePlay; ///< set before SetInfo, which reads what is stored for this mode
    int totalNumAdsToUnlock = 0, numAdsRemain = 0;
    bool isUnlocked = false;
    engine::Ref<ListSongController> listSongController;
    engine::Event<> onClickSong; ///< raised when the player starts or unlocks the song

    virtual void SetInfo(std::string number, SongRef newSong, int, int adsLeft, bool isFavourite, bool unlocked,
                         int adsToUnlock, engine::Ref<ListSongController> list);
    /// Shows the song with the price, lock and marks that are stored for it in this mode.
    void ShowSong(GameMode mode, std::string number, SongRef newSong, engine::Ref<ListSongController> list);
    void RefreshCellView() override;
    void updateSongStatus(bool unlocked, int adsLeft);
    void SetRating(int rating);
    /// Shows the badge of a new rating large, shrinks it onto the row, which shakes, and then calls `done`.
    void DisplayRatingAnimation(std::function<void()> done, int rating);
    void AllowSongLeaderboard(std::function<void(SongRef)> show);
    void ShowLeaderBoard() {}

    void toggleLikeSong();
    void OnClickLikeSong() { MarkFavourite(true); }
    void OnClickDislikeSong() { MarkFavourite(false); }
    void OnClickPreviewSong();
    void OnClickPreviewRecorded();
    void OnClickCustomSongOptionPopup();

    // The functions below are in SongPlay.cpp and SongUnlock.cpp

    /// The song that the player has chosen to play or to unlock, with its prices at that moment.
    struct Choice {
        SongRef song;
        GameMode mode = GameMode::FreePlay;
        int coins = 0;
        int adsToUnlock = 0;
    };
    Choice chosen;

    void Play();
    void PlaySong(SongRef wanted); ///< `wanted` may differ from the song that the row shows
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
    /// Returns false while another song is being started, so that only the first press counts.
    static bool LockSongChoice();
    /// Allows other songs to be chosen again, for example while a dialog asks how to play this one.
    static void UnlockSongChoice();
    /// Counts a watched advertisement. Returns how many are still needed to unlock the song.
    virtual int CountAdOf(const Choice& watched);
    virtual std::string WatchAdsEvent() const { return "FreePlay:WatchAds:" + chosen.song->id; }

    /// Starts the play and the loading of its scene. Most modes share these steps.
    void BeginPlay(std::string_view eventName);
    /// Removes the loading screen, so that the player can go on in the list. Called if no play follows.
    static void ReturnToList();

private:
    void ShowDownloadState();
    void ShowNumbers();
    void ShowBackgroundPicture();
    void MarkFavourite(bool isFavourite);
    void StoreSongOrder();

    bool Choose();
    engine::Ref<engine::Component> RoutineOwner();
    engine::Routine PrepareSongRoutine(void (SongUI::*onPrepared)());
    void OnSongPrepared();
    void OnUnlockAdRewarded();
    void CountAd(bool playsAfterwards);
    void OnCoinUnlockPrepared();
};

} // namespace rvx
