/*
 * Shows the singers of the catalog, unlocks them, and lists the songs of the one that is opened.
 * The screen's start lets the list create an item for each singer; an item offers either a lock,
 * which leads to an advertisement, or a button, which opens the shared detail view. Whether a
 * singer is unlocked is kept in PlayerDataPrefs and not in the item, which therefore reads it
 * again after a change.
 */
#include "game/menus/collections/CharacterCatalog.h"

#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "game/core/CommonUtils.h"
#include "game/core/ImageLayoutUtil.h"
#include "game/core/TextUtil.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/data/GameRecords.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/ComingPlay.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/ui/loading/ScreenReady.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(CharacterItemUI)
{
    FIELDS(icon, nameText, iconLock, btnDetail)
    CALLABLE(UnlockCharacter, ShowCharacterDetail)
}

DESCRIBE(ListCharacterController) { FIELDS(characterConfig, itemPrefab, container) }

DESCRIBE(CharacterDetailUI)
{
    FIELDS(icon, nameText, container, listSongContainer, songUIPrefab)
    CALLABLE(Hide)
}

DESCRIBE(SelectCharacterController)
{
    BASES(SceneController)
    FIELDS(listCharacterController)
    CALLABLE(OnBackButtonClick)
}

/// Unlocks a singer together with the singer's first song.
static void Unlock(const CharacterData& singer)
{
    PlayerDataPrefs::SetCharacterUnlocked(singer.characterID, 1);
    // A singer without songs is unlocked too, but front() on an empty list would be undefined.
    if (!singer.songIds.empty())
        PlayerDataPrefs::SetCharacterTestSongUnlocked(singer.songIds.front(), singer.characterID, 1);
    StoredSettings().Save();
}

/// Returns true if the singer is unlocked in the dressing room for at least one of the three roles.
static bool IsOwned(const std::string& singer)
{
    constexpr std::string_view Roles[] = {"", "GF-", "OP-"};
    return std::ranges::any_of(Roles, [&](auto role) { return PlayerDataPrefs::IsUnlockFlagSet(role, singer); });
}

static void Present(const CharacterData& singer, Ref<Image> icon, Ref<Label> name)
{
    icon->sprite = singer.characterIcon;
    // Comes after the change of the sprite, because the height is fitted to the new one.
    ImageLayoutUtil::FitHeightToSprite(icon);
    name->SetText(Translated(TextUtil::UppercaseFirstLetter(singer.characterID)));
}

// The list

void ListCharacterController::UnlockCharacterDefault()
{
    std::string_view ids = GameConfig::UNLOCK_CHARACTER_ID_DEFAULT;
    while (!ids.empty()) {
        // Cuts the list at its commas. For "a,bc" the first pass reads "a" and removes two
        // characters; the second finds no comma, so end becomes 2, "bc" is read, and min keeps the
        // removal within the text. Ids that the catalog doesn't know are skipped.
        const size_t end = std::min(ids.find(','), ids.size());
        if (const CharacterData* singer = characterConfig->Find(ids.substr(0, end)))
            Unlock(*singer);
        ids.remove_prefix(std::min(end + 1, ids.size()));
    }
}

void ListCharacterController::LoadListCharacter()
{
    if (std::exchange(isLoaded, true))
        return;
    // Has to come before the items are created, since each reads its lock in SetInfo.
    UnlockCharacterDefault();
    int index = 0;
    for (const CharacterData& singer : characterConfig->characterData)
        Instantiate(itemPrefab, container)->SetInfo(index++, singer);
}

void CharacterItemUI::SetInfo(int index, const CharacterData& shown)
{
    id = index;
    data = shown;
    Present(data, icon, nameText);
    // A singer owned in the dressing room is unlocked here without an advertisement. This happens
    // before ShowLock, so the item appears open at once.
    if (!PlayerDataPrefs::IsCharacterUnlocked(data.characterID) && IsOwned(data.characterID))
        Unlock(data);
    ShowLock();
}

void CharacterItemUI::ShowLock()
{
    const bool isUnlocked = PlayerDataPrefs::IsCharacterUnlocked(data.characterID);
    iconLock->SetActive(!isUnlocked);
    btnDetail->SetActive(isUnlocked);
}

void CharacterItemUI::UnlockCharacter()
{
    if (PlayerDataPrefs::IsCharacterUnlocked(data.characterID))
        return;
    // Nothing is unlocked until Watch calls this. The unlock is stored first, because ShowLock
    // reads the stored state.
    auto reward = [this] {
        Unlock(data);
        ShowLock();
    };
    ad.Watch(this, reward, TellNoAds, TellNoAds);
}

void CharacterItemUI::ShowCharacterDetail()
{
    ComingPlay::ins->currentCharacterIndex = id;
    CharacterDetailUI::ins->Show(id, data);
}

// One singer

void CharacterDetailUI::Show(int index, const CharacterData& shown)
{
    container->SetActive(true);
    // The rows of the singer shown last still exist after Hide, so opening the same singer again
    // just makes the container visible.
    if (std::exchange(charId, index) == index)
        return;
    Present(shown, icon, nameText);
    CommonUtils::DestroyChildren(listSongContainer);
    int number = 0;
    for (const std::string& songId : shown.songIds) {
        const SongRef song = SongCatalog::ins->GetSong(songId);
        if (!song)
            continue;
        const Ref<CharacterTestSongUI> row = Instantiate(songUIPrefab, listSongContainer);
        row->gameMode = GameMode::CharacterTest;
        row->SetCurrentCharacter(shown.characterID);
        // The number grows just for songs that were found. If the second of three is missing, the
        // rows are numbered 1 and 2.
        row->SetInfo(std::to_string(++number), song, GameRecords::getHighScoreStar(songId), 0, false, false, 0, {});
    }
}

// The screen

void SelectCharacterController::OnStarted()
{
    SceneController::OnStarted();
    SongCatalog::ins->SetGameMode(GameMode::CharacterTest);
    ScreenReady();
    listCharacterController->LoadListCharacter();
}

void SelectCharacterController::OnBackButtonClick()
{
    SongRun::ins->QuitEventMode();
    LoadScene(SCENE_MODE_SELECT());
}

} // namespace rvx
