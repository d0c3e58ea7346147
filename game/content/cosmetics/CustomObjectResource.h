/// One look of a part of the play that can be chosen: a health bar, an effect, notes ... It is kept, sold and loaded
/// like a character, but its template can be anything.
#pragma once

#include "game/content/characters/CharacterResource.h"

namespace rvx {

class CustomObjectResource : public CharacterResource {
public:
    void Describe(engine::Describer&);

    engine::Routine LoadRoutine(engine::Ref<engine::Component> host) override { return Sources(host).LoadObject(); }
    /// Runs on the host. Never downloads.
    engine::RoutineRef Load(engine::Ref<engine::Component> host, ILoadableResource::Succeeded onSuccess,
                            ILoadableResource::Failed onFailed)
    {
        return LocalSources(host).LoadObject(std::move(onSuccess), std::move(onFailed));
    }
};

// The kinds, so that each list only takes its own. Health bars have no class of their own.
struct TouchEffectResource : CustomObjectResource {
    void Describe(engine::Describer&);
};
struct ComboTextResource : CustomObjectResource {
    void Describe(engine::Describer&);
};
struct ComboTextEachTurnResource : CustomObjectResource {
    void Describe(engine::Describer&);
};
struct CountDownStartGameResource : CustomObjectResource {
    void Describe(engine::Describer&);
};
struct NoteThemeDataResource : CustomObjectResource {
    void Describe(engine::Describer&);
};

/// A resource made at run time: `CreateLook<TouchEffectResource>("stars", icon, "toucheffects")`.
template<class T> engine::AssetRef<T> CreateLook(std::string id, engine::SpriteRef icon, std::string prefabFolder)
{
    auto made = std::make_shared<T>();
    made->id = std::move(id);
    made->iconSprite = std::move(icon);
    made->prefabFolder = std::move(prefabFolder);
    return made;
}

} // namespace rvx
