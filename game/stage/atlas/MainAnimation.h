/// A figure that was exported from a program for vector animation. An animator on the same object or below it moves the
/// figure: its clips change `AtlasImage.frame`. docs/animation.md has an example.
#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/object/Component.h"
#include "engine/scene/Package.h"
#include "game/stage/atlas/AnimationPreprocessor.h"

namespace rvx::Animate {

class MainAnimation : public engine::Component {
public:
    using TextRef = std::shared_ptr<engine::TextAsset>;
    using TextureRef = std::shared_ptr<engine::Texture>;
    using SpriteList = std::vector<engine::SpriteRef>;

    void Describe(engine::Describer&);

    SpriteList sprites;                   ///< named as in the sprite map; if empty, they are cut from the texture
    TextRef animationJson, spritemapJson; ///< if set in a scene file, Init runs when the object first becomes active
    TextureRef spritemap;
    int startFrame = 0, endFrame = 0; ///< of the preview

    struct AtlasSpriteEntry {
        engine::SpriteRef sprite;
        std::string name;
        bool rotated = false;
    };
    std::map<std::string, AtlasSpriteEntry> spriteTable;
    ParsedAnimation parsed;
    FlatAnimation flat;
    int currentFrame = 0;

    /// Reads the figure. Works only once. If it fails, returns false and logs the error; the figure can't be shown
    /// then.
    bool Init();
    bool Init(TextRef animation, TextRef spriteMap, TextureRef texture, SpriteList cut);
    bool IsReady() const { return isReady; }
    bool HasFailed() const { return isTried && !isReady; }

    /// Plays a state of the animator on this object, or below it if there is none.
    void PlayAnimation(const std::string& state);
    void PlayAnimationInChild(const std::string& state);

    // A preview for authors of figures: shows the sprites of a frame, all at the origin
    void PlayAnimation(const std::string& clip, engine::Ref<engine::Object> object);
    void UpdateTimeline(float);
    void HideAllGameObjects();
    void ApplyStageScale();
    engine::Vec3 GetScaling() const { return parsed.stageTransform.Scaling; }

    static int SpriteCount(const std::string& folder); ///< the number of exported textures in a folder

    void OnCreated() override;
    void OnDestroyed() override;

private:
    engine::Outcome Read();
    engine::Outcome SpriteSlice();
    void CutSprites(const std::vector<SubSprite>& places);
    void MakeObjects();

    bool isTried = false, isReady = false;
};

} // namespace rvx::Animate
