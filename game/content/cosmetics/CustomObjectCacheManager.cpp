/*
 * Loads the looks that the player has chosen ahead of a play and keeps each in a slot, together
 * with the id it was loaded for. PreloadAll walks through the table from Kinds, and Preload steps
 * one load at a time, passes its items on and fills the slot. Get hands the object out as long as
 * it still fits the player's choice, and otherwise returns null. The time in serverSilentUntil is
 * shared by all loads, so one silent server also shortens the wait for the next looks.
 */
#include "game/content/cosmetics/CustomObjectCacheManager.h"

#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "game/content/characters/CharacterGif.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/content/cosmetics/SelectedCosmetics.h"
#include "game/core/ProgressValue.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/GameConfig.h"
#include "game/ui/loading/SceneLoading.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(CustomObjectCacheManager) {}

static const PlayerSettingStorage& Choices() { return ApplicationStorageFactory::Instance().PlayerSettingStorage; }

std::string CustomObjectCacheManager::Slot::InUseId() const { return (Choices().*inUse)(); }

/// Returns false for a GIF character whose files are missing. Such characters read their files again for each play, and
/// players can delete all downloads.
static bool HasItsPictures(const Object& look)
{
    const Ref<CharacterGif> figure = look.Get<CharacterGif>();
    const CharacterGifData* data = figure ? figure->characterData.get() : nullptr;
    // Looks without GIF data pass at once. A GIF character passes with either its idle pose or all
    // its animations.
    return !data || data->HasIdlePose() || data->IsAllAnimationsCached();
}

Ref<Object> CustomObjectCacheManager::Slot::Get() const
{
    // The object is tested first because HasItsPictures needs one. If the player changes from look
    // A to look B, the ids differ and this gives null until B has been loaded.
    return object && id == InUseId() && HasItsPictures(*object) ? object : Ref<Object>();
}

void CustomObjectCacheManager::Slot::Set(Ref<Object> loaded, std::string loadedId)
{
    object = loaded;
    id = std::move(loadedId);
}

// One row for each kind of look. The slot also serves as the key by which Preload finds the row.
struct CustomObjectCacheManager::Kind {
    Slot CustomObjectCacheManager::* slot;
    bool (PlayerSettingStorage::*isCustom)() const;
    const int* isEnabled; ///< null: always enabled
    Routine (*load)(Ref<Component> host);
};

const std::vector<CustomObjectCacheManager::Kind>& CustomObjectCacheManager::Kinds()
{
    using Cache = CustomObjectCacheManager;
    using Player = PlayerSettingStorage;
    using Characters = SelectedCharacterResource;
    using Host = Ref<Component>;
    // The order of the rows is the order of loading. The settings are held by address, so a
    // changed value counts without building the table again. The lambdas must not capture
    // anything, because load is a plain function pointer.
    static const std::vector<Kind> kinds{
        {&Cache::boyfriend, &Player::HasCustomBoyfriend, nullptr,
         [](Host host) { return Characters::Instance().Boyfriend()->Load(host); }},
        {&Cache::opponent, &Player::HasCustomOpponent, nullptr,
         [](Host host) { return Characters::Instance().Opponent()->Load(host); }},
        {&Cache::girlfriend, &Player::HasCustomGirlfriend, nullptr,
         [](Host host) { return Characters::Instance().Girlfriend()->Load(host); }},
        {&Cache::noteTheme, &Player::HasCustomNote, nullptr,
         [](Host) { return SelectedNoteResource::Instance().GetInUseNote(); }},
        {&Cache::countDownStartGame, &Player::HasCustomCountDown, &GameConfig::COUNT_DOWN_START_GAME_ENABLE,
         [](Host) { return SelectedCountDownStartGameResource::Instance().GetCountDownStartGame(); }},
        {&Cache::comboText, &Player::HasCustomComboText, &GameConfig::CUSTOM_COMBO_TEXT_ENABLE,
         [](Host) { return SelectedComboTextResource::Instance().GetCustomComboText(); }},
        {&Cache::healthBar, &Player::HasCustomHealthBar, &GameConfig::CUSTOM_HEALTH_BAR_ENABLE,
         [](Host) { return SelectedHealthBarResource::Instance().GetCustomHealthBar(); }},
        {&Cache::touchEffect, &Player::HasCustomTouchEffect, &GameConfig::CUSTOM_TOUCH_EFFECT_ENABLE,
         [](Host) { return SelectedTouchEffectResource::Instance().GetCustomTouchEffect(); }},
        {&Cache::comboTextEachTurn, &Player::HasCustomComboTextEachTurn,
         &GameConfig::CUSTOM_COMBO_TEXT_EACH_TURN_ENABLE,
         [](Host) { return SelectedComboTextEachTurnResource::Instance().GetCustomComboTextEachTurn(); }},
    };
    return kinds;
}

Routine CustomObjectCacheManager::PreloadAll()
{
    SceneLoading::Instance()->ShowCustomLoadingText(Translated("Preload custom skins ..."));
    // The looks are loaded one after another. Those that the player hasn't customised are skipped,
    // as are those whose setting is below 1.
    for (const Kind& kind : Kinds())
        if ((Choices().*kind.isCustom)() && (!kind.isEnabled || *kind.isEnabled >= 1))
            co_await Preload(kind.slot);
}

/// Returns true if a download that has stood still since this time should be given up. After a server has sent nothing,
/// the next looks aren't waited for at all for a minute.
bool CustomObjectCacheManager::IsPatienceOver(double standsStillSince)
{
    constexpr double Patience = 5, Grudge = 60; // seconds
    const double now = Time::RealNow();
    if (now < serverSilentUntil)
        return true;
    // If a download has stood still since 100, this is false at 105 and true at 105.5, which sets
    // serverSilentUntil to 165.5. Until then each call returns true at once, even for a download
    // that has just begun.
    if (now - standsStillSince > Patience)
        serverSilentUntil = now + Grudge;
    return now < serverSilentUntil;
}

Routine CustomObjectCacheManager::Preload(Slot CustomObjectCacheManager::* slot)
{
    const std::string id = (this->*slot).InUseId(); // the player may choose something else during the load
    // The slot must be one from Kinds, because the result of the search is used without a test.
    Routine load = std::ranges::find(Kinds(), slot, &Kind::slot)->load(this);
    // No download reports -1, so the first report counts as a change, even at 0, and sets the
    // starting time.
    float progress = -1;
    double since = 0;
    while (load.Step()) {
        const Item item = load.Current();
        // Stores the id from the start of the load. If the choice has changed since then, Get sees
        // the difference and doesn't return the wrong look.
        if (const LoadedAssetResult* result = item.As<LoadedAssetResult>())
            (this->*slot).Set(result->Value, id);
        if (const ProgressValue* download = item.As<ProgressValue>()) {
            if (std::exchange(progress, download->Progress) != progress)
                since = Time::RealNow();
            // At progress 1 the download is complete, and a standstill no longer ends the load.
            // Giving up just ends this routine, and PreloadAll goes on with the next kind. Loads
            // that report no progress are never given up here.
            if (progress < 1 && IsPatienceOver(since))
                co_return;
        }
        co_yield item;
    }
}

} // namespace rvx
