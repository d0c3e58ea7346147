/*
 * Fills a reusable list row with one song and keeps its lock, price, rating and download state up
 * to date. ShowSong collects the stored values for a game mode and hands them to SetInfo, which
 * stores the song first and then lets the helpers draw from it. The row remembers its lock state
 * and remaining advertisements, so that RefreshCellView can run SetInfo again. Buttons either
 * store a changed mark or open a panel through a service that may be absent.
 */
#include "game/menus/freeplay/SongUI.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/scene/Resources.h"
#include "game/ads/AdsManager.h"
#include "game/content/downloads/DownloadManager.h"
#include "game/content/songs/AssetDeliveryDownload.h"
#include "game/core/CommonUtils.h"
#include "game/core/SetShown.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/data/GameRecords.h"
#include "game/data/ListedMode.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/SongLeaderboards.h"
#include "game/levels/ModeChoice.h"
#include "game/levels/SongOwnership.h"
#include "game/menus/freeplay/ListSongController.h"
#include "game/menus/freeplay/SelectGameNoteDirection.h"
#include "game/menus/freeplay/SongServices.h"
#include "game/progress/PlayerInfoController.h"
#include "game/progress/SongUnlocking.h"
#include "game/sound/AudioManager2.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(SongUI)
{
    BASES(CellView)
    FIELDS(indexTxt, songNameTxt, singerTxt, cover, avatar, favoriteStar, unlockGroup, iconLock, unlockButton)
    FIELDS(unlockByCoinObject, numAdsRemainText, numCoinNeedText, mainBackground, backgroundColor, tabHeader,
           songOption)
    FIELDS(backgroundPicture, downloadButton, iconLoading, songLeaderboardButton, songLeaderBoardIcon, highScore)
    FIELDS(gNewIcon, numberSpriteWeek, numberSpriteDifficulty, numberSpriteBPM, btnPreviewMusic, btnPreviewRecorded)
    FIELDS(ratingImage, animRatingImage, ratingSprites, ratingSoundIn, ratingSoundOut, selectMode,
           selectGameNoteDirection)
    FIELDS(listSongController, onClickSong)
    RUNTIME(song, songID, gameMode, isUnlocked, numAdsRemain, totalNumAdsToUnlock)
    CALLABLE(Play, OnBtnPlayClick, viewAdsToUnlock, OnClickUnlockByCoin, DownloadSong, toggleLikeSong, OnClickLikeSong)
    CALLABLE(OnClickDislikeSong, OnClickPreviewSong, OnClickPreviewRecorded, OnClickCustomSongOptionPopup)
}

/// Returns true if the song brings its own game and was opened before. Such songs have no points, so each opening is
/// stored instead.
static bool WasOpened(const Song& song)
{
    return song.gameType != SongGameType::RVX &&
           std::ranges::count(PlayerInfoController::GetNumTimePlaySongData().listPlayerPP, song.id,
                              &PlayerPPData::songId);
}

// Needs a song that isn't null, and ignores the unnamed number, for which RefreshCellView passes
// 0. The song and its id are set before the helpers run, because these read the members and not
// the parameters.
void SongUI::SetInfo(std::string number, SongRef newSong, int, int adsLeft, bool isFavourite, bool unlocked,
                     int adsToUnlock, Ref<ListSongController> list)
{
    if (selectMode && !unlocked) // the selector is hidden, but an advertisement lets the player play the song once
        selectMode->ShowChosen();
    song = std::move(newSong);
    songID = song->id;
    // A null list keeps the controller that the row already has.
    if (list)
        listSongController = list;
    if (indexTxt)
        indexTxt->SetText(number);
    const bool isPromotion = song->songType == SongType::ADS;
    // Debug mode takes precedence, so a promoted song there reads like "7.Name" and has no [ADS]
    // tag.
    songNameTxt->SetText(PlayerDataPrefs::isDebugMode ? number + "." + song->songName
                         : isPromotion                ? "<color=#00FF00>[ADS]</color> " + song->songName
                                                      : song->songName);
    if (singerTxt)
        singerTxt->SetText(Translated(song->singer)); // some are descriptions, not names
    if (cover)
        cover->SetSprite(song->modIcon ? song->modIcon : Resources::Load<Sprite>("covers/default"));
    // Passes on only whether the song is a favourite. Whether the star is visible depends on the
    // lock, and updateSongStatus decides that.
    if (favoriteStar)
        favoriteStar->setActive(isFavourite);
    updateSongStatus(unlocked, adsLeft);
    SetShown(animRatingImage, false); // it may still be shown from another song
    totalNumAdsToUnlock = adsToUnlock;

    // Looks the label up by its path in the template and keeps it for later calls. If one of these
    // objects is renamed, a row without an assigned highScore shows no score.
    if (!highScore)
        if (Ref<Object> label = GetObject().Find("UnlockGroup/Highscore"))
            highScore = label->Get<HighScore>();
    if (highScore)
        highScore->RefreshInfo(ListedMode(gameMode), songID);
    if (selectGameNoteDirection)
        selectGameNoteDirection->Init(song, this);
    SetShown(avatar, song->myCharacterIcon != nullptr);
    if (avatar && song->myCharacterIcon)
        avatar->SetSprite(song->myCharacterIcon);
    ShowDownloadState();
    // The mark disappears once the song was sung. Songs with their own game have no points, so for
    // them an earlier opening counts instead.
    SetShown(gNewIcon, song->IsNew() && !PlayerDataPrefs::WasSung(songID) && !WasOpened(*song));
    ShowNumbers();
    SetShown(btnPreviewMusic, GameConfig::SONG_MUSIC_PREVIEW_ENABLE >= 1 && ISongPreview::current &&
                                  !song->MusicPreviewAssetUrl().empty());
    ShowBackgroundPicture();
    SetShown(btnPreviewRecorded, song->gameType != SongGameType::TUVO_HTML &&
                                     GameConfig::ENABLE_RECORDED_ACTION_TRACKING > 0 && IRecordedPlays::current &&
                                     !PlayerDataPrefs::GetRecordedList(songID).empty());
}

void SongUI::ShowSong(GameMode mode, std::string number, SongRef newSong, Ref<ListSongController> list)
{
    const Song& shown = *newSong;
    // Online songs that cost no advertisements, and promoted songs, count as unlocked even if no
    // unlocking is stored for them.
    const bool isFree = (shown.IsOnline && shown.costAds == 0) || shown.songType == SongType::ADS;
    gameMode = mode;
    SetInfo(std::move(number), newSong, GameRecords::getHighScoreStar(shown.id), RemainingAdsToUnlock(mode, shown),
            PlayerDataPrefs::IsFavoriteSong(shown.id), isFree || IsSongOpen(mode, shown), AdsNeededToUnlock(shown),
            std::move(list));
}

// Reads the favourite mark afresh, but reuses the lock and the advertisement count that the row
// remembers. An unlocking therefore has to reach the row through updateSongStatus or ShowSong, or
// a refresh would draw the old lock again.
void SongUI::RefreshCellView()
{
    if (song)
        SetInfo(indexTxt ? indexTxt->Text() : "", song, 0, numAdsRemain, PlayerDataPrefs::IsFavoriteSong(songID),
                isUnlocked, totalNumAdsToUnlock, listSongController);
}

// Depends on the difficulty chosen at the moment of the call, not on the one chosen when the row
// was filled. ModeChoice::ins must exist.
static int StoredRating(const SongUI& row)
{
    return PlayerDataPrefs::GetRating(row.songID, ModeChoice::ins->gameDifficultMode, ListedMode(row.gameMode));
}

// Needs the song to be set. It is also called on its own after an unlocking, so everything that
// depends on the lock has to be switched here and not in SetInfo.
void SongUI::updateSongStatus(bool unlocked, int adsLeft)
{
    isUnlocked = unlocked;
    numAdsRemain = adsLeft;
    // A locked song of type ALL offers both ways, for example "x2" for two advertisements beside
    // its coin price. If the coin system is off, only the advertisements remain.
    const SongUnlockType type = song->unlockType;
    const bool forAds = type == SongUnlockType::ALL || type == SongUnlockType::BY_ADS;
    const bool forCoins = type == SongUnlockType::ALL || type == SongUnlockType::BY_COIN;
    const bool isSold = !unlocked && forCoins && GameConfig::IS_COIN_SYSTEM_ENABLED >= 1;
    SetShown(unlockGroup, unlocked);
    SetShown(iconLock, !unlocked);
    SetShown(favoriteStar, unlocked);
    SetShown(tabHeader, unlocked);
    // Only songs with the game's own notes have options, so promoted songs and songs that bring
    // their own game don't show the button.
    const bool hasNotes = song->gameType == SongGameType::RVX && song->songType != SongType::ADS;
    SetShown(songOption, unlocked && hasNotes && ISongOptions::current);
    SetShown(unlockButton, !unlocked && forAds);
    SetShown(unlockByCoinObject, isSold);
    if (!unlocked && forAds && numAdsRemainText)
        numAdsRemainText->SetText("x" + std::to_string(adsLeft));
    if (isSold && numCoinNeedText)
        numCoinNeedText->SetText(std::to_string(song->GetCoinUnlockPrice()));
    // The bool is the index: 0 while locked, 1 while unlocked. Therefore, the list needs at least
    // two colours.
    if (mainBackground && backgroundColor.size() > 1)
        mainBackground->SetColor(backgroundColor[unlocked]);
    if (ModeChoice::ins)
        SetRating(StoredRating(*this));
}

void SongUI::ShowDownloadState()
{
    const Ref<DownloadManager> downloads = DownloadManager::Instance;
    // The button is offered only for songs that still have to be fetched, so it disappears when
    // this runs again after a finished download.
    const bool isOffered = GameConfig::ENABLE_DOWNLOAD_SONG_BUTTON >= 1 && downloads &&
                           song->songType != SongType::ADS && !song->isIncludeInBuild &&
                           !AssetDeliveryDownload::Instance().IsDownloaded(*song);
    SetShown(downloadButton, isOffered);
    // isOffered must be tested first, because it also ensures that the download manager exists.
    SetShown(iconLoading, isOffered && downloads->IsDownloadingSong(*song));
    if (isOffered) // the download may also be started from another row or from the song's options
        downloads->Watch(this, [this] { ShowDownloadState(); });
}

void SongUI::ShowNumbers()
{
    // `value` decides whether the number is visible, and `shown` is what it displays. A maxPP of
    // 95 displays 9, one of 5 displays 0, and one of 0 hides the number.
    auto show = [](const Ref<NumberSprite>& display, int value, int shown) {
        if (display && value >= 1)
            display->SetNumber(shown);
        SetShown(display, value > 0);
    };
    if (numberSpriteWeek)
        numberSpriteWeek->SetNumber(song->week);
    show(numberSpriteDifficulty, song->maxPP, song->maxPP / 10);
    show(numberSpriteBPM, song->bpm, song->bpm);
}

void SongUI::SetRating(int rating)
{
    if (!ratingImage)
        return;
    // With four sprites, ratings 1 to 3 are shown. Rating 0 has a sprite but stays hidden, and -1
    // or 4 hides the badge and leaves its sprite unchanged.
    const bool isKnown = rating >= 0 && rating < int(ratingSprites.size());
    if (isKnown)
        ratingImage->SetSprite(ratingSprites[size_t(rating)]);
    SetShown(ratingImage, isKnown && rating >= 1);
}

// An index without a clip plays nothing, so the sound lists may be shorter than the list of
// sprites.
static void PlayEntry(const SongUI::Clips& clips, int index)
{
    if (index >= 0 && index < int(clips.size()))
        AudioManager2::Instance().PlaySFX(clips[size_t(index)], "");
}

// Runs in three steps, each started by the end of the one before: the badge shrinks, the row
// shakes, and then the result settles. If the badge can't be drawn, `done` is called at once, so a
// caller that waits for it always goes on.
void SongUI::DisplayRatingAnimation(std::function<void()> done, int rating)
{
    // Accepts an empty `done`, so both places that finish can call this without a test.
    auto finish = [done = std::move(done)] {
        if (done)
            done();
    };
    if (!ratingImage || !animRatingImage || rating < 0 || rating >= int(ratingSprites.size()))
        return finish();
    animRatingImage->SetSprite(ratingSprites[size_t(rating)]);
    // Starts at 3.5 times the normal size. The Scale call below brings it down to 1 within half a
    // second.
    animRatingImage->GetTransform().SetLocalScale({3.5f, 3.5f, 1});
    // Draws the badge above its row, and the row above the others, because the badge is larger than a row.
    animRatingImage->GetObject().SetLastSibling();
    GetObject().SetLastSibling();
    SetShown(animRatingImage, true);
    // Calls `done` before the stored rating is read, so a rating that `done` stores is already
    // drawn here. The large badge stays visible until SetInfo hides it.
    auto settle = [this, finish, rating] {
        finish();
        SetRating(StoredRating(*this)); // the row may show another song or difficulty by then
        PlayEntry(ratingSoundOut, rating);
    };
    auto knock = [this, settle, rating] {
        PlayEntry(ratingSoundIn, rating);
        PunchMove(mainBackground, {50, 50, 50}, 0.5f, 20).Ease(Ease::OutBounce).OnComplete(settle);
    };
    Scale(animRatingImage, 1, 0.5f).Ease(Ease::InSine).OnComplete(knock);
}

// Background picture

void SongUI::ShowBackgroundPicture()
{
    if (!backgroundPicture)
        return;
    const std::string& address = song->backgroundAssetUrl;
    backgroundPicture->LoadFromUrl(address, CommonUtils::UrlToCachePath(address, ImageLoader::BannerFolder));
}

// Favourites, and the panels that a row opens

void SongUI::MarkFavourite(bool isFavourite)
{
    // Changes the star and the stored mark together, because RefreshCellView draws the star from
    // the stored one.
    if (favoriteStar)
        favoriteStar->setActive(isFavourite);
    PlayerDataPrefs::SetFavoriteSong(songID, isFavourite);
}

// Asks the stored mark and not the star, so it also works in a row without a star.
void SongUI::toggleLikeSong() { MarkFavourite(!PlayerDataPrefs::IsFavoriteSong(songID)); }

// An empty `show` hides the button. A row whose score label is inactive hides it too. The icon is
// only ever hidden here, when the mode has no boards.
void SongUI::AllowSongLeaderboard(std::function<void(SongRef)> show)
{
    if (!ModeChoice::ins || !SongLeaderboards::HasBoards(ModeChoice::ins->gameMode)) {
        SetShown(songLeaderboardButton, false);
        return SetShown(songLeaderBoardIcon, false);
    }
    SetShown(songLeaderboardButton, show && (!highScore || highScore->GetObject().IsActive()));
    if (!show || !songLeaderboardButton)
        return;
    // Rows are reused, so without this, handlers would pile up and one click would open several
    // boards. The new handler reads `song` when it is clicked, and so follows the row to its next
    // song.
    songLeaderboardButton->click.RemoveAll();
    songLeaderboardButton->click.Add(this, [this, show = std::move(show)] { show(song); });
}

void SongUI::OnClickPreviewSong()
{
    if (song->MusicPreviewAssetUrl().empty() || !ISongPreview::current)
        return;
    if (AdsManager::ins)
        AdsManager::ins->ShowAdsAndLoading(true);
    ISongPreview::current->Open(song);
}

void SongUI::OnClickPreviewRecorded()
{
    if (IRecordedPlays::current)
        IRecordedPlays::current->ShowListRecorded(this);
}

void SongUI::OnClickCustomSongOptionPopup()
{
    if (!ISongOptions::current)
        return;
    StoreSongOrder(); // the song may be started from the options
    ISongOptions::current->Show(song, gameMode);
}

} // namespace rvx
