/*
 * Works out what a reward can unlock. PrizesLeft lets PrizesFor pick a source by the reward's type
 * (singers, looks, songs or story weeks), then narrows the result to the named prize or to those
 * that can be drawn, without what the player owns. Each Prize carries the prefix or week flag that
 * Unlock and PutOn need later. isOwned is read while the list is built, so a list kept past an
 * unlock is out of date.
 */
#include "game/progress/rewards/Prizes.h"

#include "engine/base/Numbers.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/content/cosmetics/SelectedCosmetics.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/data/StoredKey.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/StoryWeeks.h"
#include "game/levels/Weeks.h"

#include <algorithm>

namespace rvx {

using namespace engine;
using Prizes = std::vector<Prize>;

void Prize::Unlock() const
{
    // Weeks and the boyfriends both have an empty prefix, so only isWeek can tell them apart.
    if (isWeek)
        PlayerDataPrefs::SetWeekUnlocked(GameMode::StoryMode, id, 1);
    else
        PlayerDataPrefs::SetUnlockFlag(prefix, id, 1);
}

void Prize::PutOn() const
{
    // The key is built from the prefix, so that each kind of singer or look has its own stored
    // choice.
    StoreAndSave(StoredKey(prefix, "InUseCharacter"), id);
    SelectedCharacterResource::Instance().ResetSelectedCharacter();
}

// Accepts the text anywhere in the id, not just at its start. Singers and looks with such ids
// count as owned, and songs with such ids are not offered as stages.
static bool IsDefault(std::string_view id) { return id.find("default-") != std::string_view::npos; }

static Prize PrizeOf(std::string_view prefix, const CharacterResource& one)
{
    const bool isOwned = IsDefault(one.id) || PlayerDataPrefs::IsUnlockFlagSet(prefix, one.id);
    // The values follow the order of the members in Prize, so a change of order there must be
    // repeated here. The empty message makes the dialog show the picture and name. isDrawn takes
    // canUnlockByAds: without that flag, only a reward that names the id can bring this prize.
    Prize prize{one.id, isOwned, one.Icon(), "", prefix, false, one.GetDisplayName(), one.canUnlockByAds};
    // A look that isn't downloaded can still be won, but the dialog then offers no button to put
    // it on.
    prize.isLook = one.IsDownloaded();
    return prize;
}

static Prizes Singers(std::string_view prefix, const SelectedCharacterResource::CollectionRef& collection)
{
    Prizes prizes;
    if (collection)
        for (const AssetRef<CharacterResource>& singer : collection->characterResources)
            if (singer) // null if a server's list names a singer that doesn't exist
                prizes.push_back(PrizeOf(prefix, *singer));
    return prizes;
}

/// Returns an empty list if the configuration disables this kind, because players couldn't see these looks.
static Prizes Looks(std::string_view prefix, std::shared_ptr<const IResourceCollection> collection, int isOn = 1)
{
    Prizes prizes;
    // A setting below 1 or a null collection ends the loop before its first step. Null items are
    // left out.
    for (size_t i = 0; isOn >= 1 && collection && i < collection->Count(); ++i)
        if (const AssetRef<CustomObjectResource> look = collection->Item(i))
            prizes.push_back(PrizeOf(prefix, *look));
    return prizes;
}

// The message is translated while it still contains {0}, so one translation serves all songs. The
// icon stays null, so the dialog shows this sentence instead of a picture.
static Prizes Songs(std::string_view prefix, std::string_view message, bool (*isOffered)(const Song&))
{
    Prizes prizes;
    const AssetRef<SongData> catalogue = SongCatalog::ins->songData;
    if (catalogue)
        for (const SongRef& song : catalogue->listSong)
            if (isOffered(*song))
                prizes.push_back({song->id, PlayerDataPrefs::IsUnlockFlagSet(prefix, song->id), nullptr,
                                  Format(Translated(message), song->songName), prefix});
    return prizes;
}

static Prizes Stages()
{
    // Songs reads only the stored flag for ownership, unlike PrizeOf. Default stages must
    // therefore be filtered out here, or they could be offered as prizes.
    return Songs("MAP-", "You are unlocked the background of song: {0}",
                 [](const Song& song) { return song.isSelectBackground && !IsDefault(song.id); });
}

/// Returns the music that can be unlocked. Random rewards can unlock any song's music. Rewards that name a song can
/// only unlock its music if players can choose its stage.
static Prizes Music(bool isNamed)
{
    return Songs(
        "SONG-", "You are unlocked the custom music of song: {0}",
        isNamed ? [](const Song& song) { return song.isSelectBackground; } : [](const Song&) { return true; });
}

static Prizes Weeks()
{
    Prizes prizes;
    for (const WeekInfo& week : StoryWeeks())
        prizes.push_back({week.weekId, Weeks::ins->IsWeekUnlocked(GameMode::StoryMode, week.week), nullptr,
                          Format(Translated("You are unlocked the week {0}"), Translated(week.weekName)), "", true});
    return prizes;
}

/// Returns stages or music. If the configuration enables only one of them, it replaces the other.
static Prizes StagesOrMusic(const RewardData& reward)
{
    const int custom = GameConfig::CUSTOM_MAP_OR_SONG_ENABLE;
    // With ENABLE_ALL, the reward's own type decides. With CUSTOM_SONG_ENABLE, even an
    // UNLOCK_BACKGROUND reward gives music, and with CUSTOM_MAP_ENABLE, even an UNLOCK_MUSIC_SONG
    // reward gives a stage. Any other value gives an empty list.
    const bool isMusic = custom == GameConfig::ENABLE_ALL ? reward.rewardType == RewardType::UNLOCK_MUSIC_SONG
                                                          : custom == GameConfig::CUSTOM_SONG_ENABLE;
    if (isMusic)
        return Music(!reward.specialRewardId.empty());
    return custom == GameConfig::ENABLE_ALL || custom == GameConfig::CUSTOM_MAP_ENABLE ? Stages() : Prizes();
}

/// Returns all prizes of the reward's kind, including those that the player owns.
static Prizes PrizesFor(const RewardData& reward)
{
    const SelectedCharacterResource& singers = SelectedCharacterResource::Instance();
    // The prefixes are part of how unlocks are stored, so a changed prefix would no longer find
    // what players own. Prize keeps only a view of its prefix, so pass literals or other text that
    // outlives the prize.
    switch (reward.rewardType) {
    case RewardType::UNLOCK_CHARACTER_BF:
        return Singers("", singers.boyfriends);
    case RewardType::UNLOCK_CHARACTER_GF:
        return Singers("GF-", singers.girlfriends);
    case RewardType::UNLOCK_CHARACTER_OP:
        return Singers("OP-", singers.opponents);
    case RewardType::UNLOCK_NOTE:
        return Looks("NOTE-", SelectedNoteResource::Instance().Collection());
    case RewardType::UNLOCK_TOUCH_EFFECT:
        return Looks("toucheffect-", SelectedTouchEffectResource::Instance().Collection(),
                     GameConfig::CUSTOM_TOUCH_EFFECT_ENABLE);
    case RewardType::UNLOCK_COMBO_TEXT:
        return Looks("combotext-", SelectedComboTextResource::Instance().Collection(),
                     GameConfig::CUSTOM_COMBO_TEXT_ENABLE);
    case RewardType::UNLOCK_HEALTH_BAR:
        return Looks("healthbar-", SelectedHealthBarResource::Instance().Collection(),
                     GameConfig::CUSTOM_HEALTH_BAR_ENABLE);
    case RewardType::UNLOCK_COMBO_TEXT_EACH_TURN:
        return Looks("combotexteachturn-", SelectedComboTextEachTurnResource::Instance().Collection(),
                     GameConfig::CUSTOM_COMBO_TEXT_EACH_TURN_ENABLE);
    case RewardType::UNLOCK_BACKGROUND:
    case RewardType::UNLOCK_MUSIC_SONG:
        return StagesOrMusic(reward);
    case RewardType::UNLOCK_WEEK:
        return Weeks();
    default:
        return {};
    }
}

// Example: A is owned, B can be drawn and C can't. A reward without a name gives B, one that names
// C gives C, and one that names A gives nothing. A name that isn't in the list gives B, as if
// there were no name.
Prizes PrizesLeft(const RewardData& reward)
{
    Prizes prizes = PrizesFor(reward);
    const auto named = std::ranges::find(prizes, reward.specialRewardId, &Prize::id);
    // The braces copy the prize before the assignment replaces the list that contains it.
    if (!reward.specialRewardId.empty() && named != prizes.end())
        prizes = {*named};
    else
        std::erase_if(prizes, [](const Prize& prize) { return !prize.isDrawn; });
    // Runs after the choice by name. If it ran earlier, a named prize that is owned would not be
    // found, and the reward would turn into a random one.
    std::erase_if(prizes, [](const Prize& prize) { return prize.isOwned; });
    return prizes;
}

bool BringsSomething(const RewardData& reward)
{
    // Coins and items are tested first because PrizesLeft returns an empty list for them.
    return reward.rewardType == RewardType::GET_COIN || reward.rewardType == RewardType::GET_ITEM ||
           !PrizesLeft(reward).empty();
}

} // namespace rvx
