/// Lists packs of pictures that a store delivers with the game or after it, and keeps what was loaded from them.
/// Belongs to the object "GameAssetManager", which is kept when the scene changes.
#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "engine/scene/Bundles.h"

#include <map>
#include <string>
#include <vector>

namespace rvx {

class GameAssetManager : public engine::Component {
public:
    using Names = std::vector<std::string>;

    void Describe(engine::Describer&);
    /// Returns null and logs an error if no scene has created the object.
    static engine::Ref<GameAssetManager> Find();

    // Paths relative to the folder of delivered files
    Names installtimeAssetPackNameList, fastfollowAssetPackNameList, ondemandAssetPackNameList;
    Names discreteAssetNameList; ///< single pictures
    std::string discreteAssetPackName;

    std::map<std::string, engine::BundleRef> AssetBundles;
    std::map<std::string, engine::SpriteRef> SpriteAssets;
    engine::Event<> NewSpriteEvent;

    Names GetAssetPackNameList() const; ///< the packs of all three kinds, in this order
    bool IsSingleAssetBundleAssetPack(std::string_view packName) const { return packName != discreteAssetPackName; }
    // Log an error if the name is already in use.
    void AddAssetBundle(const std::string& name, engine::BundleRef bundle);
    void AddSpriteAsset(const std::string& name, engine::SpriteRef sprite);
    engine::BundleRef GetAssetBundleForName(const std::string& name) const;

    void OnCreated() override;
};

} // namespace rvx
