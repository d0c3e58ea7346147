/// Takes a picture of each health bar in a collection, for the lists in which players choose them. The object of this
/// component marks the place where the pictures are taken. It must be on a canvas whose units are pixels of the screen.
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Routine.h"
#include "game/content/cosmetics/CosmeticCollections.h"

namespace rvx {

class CustomObjectCollectionManagerTool : public engine::Component {
public:
    using ObjectRef = engine::Ref<engine::Object>;
    using CollectionRef = engine::AssetRef<HealthBarCollection>;

    void Describe(engine::Describer&);

    CollectionRef listHealthBars;
    ObjectRef hudContainer; ///< hidden while the pictures are taken

    /// Writes <id>.png below Assets/Resources/healthbars/avatars of the working folder.
    void MakeListHealthBarAvatar();
    static void CreateResourceFolders(const std::string& name);
    engine::Routine MakeListAvatar(CollectionRef collection, std::string subFolder);
    static engine::Routine Capture(ObjectRef object, std::string savePath, int width, int height);

private:
    engine::Routine MakeAvatars(engine::AssetRef<CustomObjectResource> resource, std::string subFolder);
    engine::Routine MakeAvatar(ObjectRef loaded, std::string id, std::string subFolder);
};

} // namespace rvx
