/// Packs of pictures that a store delivers along with the game, or after it, and what was loaded from them. Stands on
/// the object "GameAssetManager" and lives through all scenes.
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
    /// None, with a line in the log, when no scene has brought one.
    static engine::Ref<GameAssetManager> Find();

    // Files below the delivered ones
    Names installtimeAssetPackNameList, fastfollowAssetPackNameList, ondemandAssetPackNameList;
    Names discreteAssetNameList; ///< pictures of their own
    std::string discreteAssetPackName;

    std::map<std::string, engine::BundleRef> AssetBundles;
    std::map<std::string, engine::SpriteRef> SpriteAssets;
    engine::Event<> NewSpriteEvent;

    Names GetAssetPackNameList() const; ///< of all three kinds, in this order
    bool IsSingleAssetBundleAssetPack(std::string_view packName) const { return packName != discreteAssetPackName; }
    // A name can be used once.
    void AddAssetBundle(const std::string& name, engine::BundleRef bundle);
    void AddSpriteAsset(const std::string& name, engine::SpriteRef sprite);
    engine::BundleRef GetAssetBundleForName(const std::string& name) const;

    void OnCreated() override;
};

} // namespace rvx
