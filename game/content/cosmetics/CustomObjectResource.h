/// A look that players can choose for a part of the play: a health bar, an effect, notes ... It is stored, sold and
/// loaded like a character, but its template can be any object.
#pragma once

#include "game/content/characters/CharacterResource.h"

namespace rvx {

class CustomObjectResource : public CharacterResource {
public:
    void Describe(engine::Describer&);

    engine::Routine LoadRoutine(engine::Ref<engine::Component> host) override { return Sources(host).LoadObject(); }
    /// Loads the template on the host, without a download.
    engine::RoutineRef Load(engine::Ref<engine::Component> host, ILoadableResource::Succeeded onSuccess,
                            ILoadableResource::Failed onFailed)
    {
        return LocalSources(host).LoadObject(std::move(onSuccess), std::move(onFailed));
    }
};

// Each kind has its own class, so that a collection only accepts looks of its kind. Health bars use the base class.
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

/// Creates a look at run time: `CreateLook<TouchEffectResource>("stars", icon, "toucheffects")`.
template<class T> engine::AssetRef<T> CreateLook(std::string id, engine::SpriteRef icon, std::string prefabFolder)
{
    auto made = std::make_shared<T>();
    made->id = std::move(id);
    made->iconSprite = std::move(icon);
    made->prefabFolder = std::move(prefabFolder);
    return made;
}

} // namespace rvx
