/// Keeps the chosen characters and looks loaded, so that a play doesn't wait for them.
///
///     if (Ref<Object> bar = CustomObjectCacheManager::Instance().healthBar.Get()) ...
#pragma once

#include "engine/object/Routine.h"
#include "game/core/Singleton.h"
#include "game/data/PlayerSettingStorage.h"

namespace rvx {

class CustomObjectCacheManager : public NewestSingleton<CustomObjectCacheManager> {
public:
    void Describe(engine::Describer&);

    class Slot {
    public:
        using InUse = std::string (PlayerSettingStorage::*)() const;

        explicit Slot(InUse inUse) : inUse(inUse) {}
        std::string InUseId() const;
        /// Returns the template. Returns null if the player has chosen something else since it was loaded, or if its
        /// GIF files are missing.
        engine::Ref<engine::Object> Get() const;
        void Set(engine::Ref<engine::Object> loaded, std::string loadedId);
        void Clear() { object.Reset(); }

    private:
        InUse inUse;
        engine::Ref<engine::Object> object;
        std::string id;
    };

    Slot boyfriend{&PlayerSettingStorage::GetInUseBoyfriendId};
    Slot girlfriend{&PlayerSettingStorage::GetInUseGirlfriendId};
    Slot opponent{&PlayerSettingStorage::GetInUseOpponentId};
    Slot noteTheme{&PlayerSettingStorage::GetInUseNoteId};
    Slot countDownStartGame{&PlayerSettingStorage::GetInUseCountDownId};
    Slot comboText{&PlayerSettingStorage::GetInUseComboTextId};
    Slot healthBar{&PlayerSettingStorage::GetInUseHealthBarId};
    Slot touchEffect{&PlayerSettingStorage::GetInUseTouchEffectId};
    Slot comboTextEachTurn{&PlayerSettingStorage::GetInUseComboTextEachTurnId};

    /// Loads the chosen look or character of one kind into its slot. If this fails, the slot keeps its content. Gives
    /// up soon if a server sends nothing, because the start of a song waits for this.
    engine::Routine Preload(Slot CustomObjectCacheManager::* slot);
    /// Loads what the player has chosen instead of the defaults, one after the other, if this kind of look is enabled.
    /// Shows a text on the loading screen.
    engine::Routine PreloadAll();

private:
    struct Kind;
    static const std::vector<Kind>& Kinds();
    bool IsPatienceOver(double standsStillSince);

    double serverSilentUntil = 0;
};

} // namespace rvx
