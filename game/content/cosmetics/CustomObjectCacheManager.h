/// The characters and looks in use, kept loaded, so that a play has them at once.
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
        /// A template. None when something else has been chosen since it was loaded.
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

    /// Loads what is in use of one kind. The slot keeps what it holds when nothing comes. A song waits for it, so a
    /// server that sends nothing is soon given up.
    engine::Routine Preload(Slot CustomObjectCacheManager::* slot);
    /// Everything that isn't the default and is switched on, one after the other, below the loading overlay.
    engine::Routine PreloadAll();

private:
    struct Kind;
    static const std::vector<Kind>& Kinds();
    bool IsPatienceOver(double standsStillSince);

    double serverSilentUntil = 0;
};

} // namespace rvx
