/// A figure that was drawn in a program for vector animation, with what that exported. An animator beside it, or below,
/// has its repertoire: its clips move `AtlasImage.frame` over the timeline. docs/animation.md shows one.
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

    SpriteList sprites;                   ///< named as the sprite map does; none: they are cut from the texture
    TextRef animationJson, spritemapJson; ///< set in a file: it is ready when it first becomes active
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

    /// Once. What goes wrong is in the log, and then nothing can be shown.
    bool Init();
    bool Init(TextRef animation, TextRef spriteMap, TextureRef texture, SpriteList cut);
    bool IsReady() const { return isReady; }
    bool HasFailed() const { return isTried && !isReady; }

    /// A state of the animator, here or below.
    void PlayAnimation(const std::string& state);
    void PlayAnimationInChild(const std::string& state);

    // A preview for those who make figures: the sprites of a frame, each at the origin
    void PlayAnimation(const std::string& clip, engine::Ref<engine::Object> object);
    void UpdateTimeline(float);
    void HideAllGameObjects();
    void ApplyStageScale();
    engine::Vec3 GetScaling() const { return parsed.stageTransform.Scaling; }

    static int SpriteCount(const std::string& folder); ///< textures that an export has left there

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
