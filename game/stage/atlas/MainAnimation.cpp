/*
 * Loads a figure from its two JSON texts and its sprites, and keeps the result for drawing and for
 * a simple preview. Init leads to Read, which first fills spriteTable, then parses the timeline,
 * flattens it into nodes and creates an object for each node. isTried and isReady record how that
 * went, and AtlasImage checks them before it draws from `flat` and spriteTable. Playing a state is
 * left to an Animator, while UpdateTimeline steps currentFrame through the preview.
 */
#include "game/stage/atlas/MainAnimation.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/graphics/Texture.h"
#include "engine/motion/Animator.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/view/SpriteRenderer.h"

#include <algorithm>

namespace rvx::Animate {

using namespace engine;

DESCRIBE(MainAnimation)
{
    FIELDS(sprites, animationJson, spritemapJson, spritemap, startFrame, endFrame)
    RUNTIME(currentFrame)
    CALLABLE(UpdateTimeline, HideAllGameObjects)
    OVERLOADED(PlayAnimation)
}

// Reading

void MainAnimation::OnCreated()
{
    // Skipped if code has called Init before, since a second attempt would log an error.
    if (animationJson && !isTried)
        Init();
}

// The texture is used only if `cut` is empty.
bool MainAnimation::Init(TextRef animation, TextRef spriteMap, TextureRef texture, SpriteList cut)
{
    animationJson = std::move(animation);
    spritemapJson = std::move(spriteMap);
    spritemap = std::move(texture);
    sprites = std::move(cut);
    return Init();
}

bool MainAnimation::Init()
{
    // isTried is set before Read runs, so a failed figure isn't read again. A second call returns
    // false but leaves isReady as the first one set it.
    const Outcome read = std::exchange(isTried, true) ? Error{"it was read before"} : Read();
    if (!read)
        LogError("The figure {} can't be shown: {}", Name(), read.Message());
    return bool(read);
}

Outcome MainAnimation::Read()
{
    // The texture isn't required here, because the sprites may have been given ready-made.
    if (!animationJson || !spritemapJson)
        return Error{"a file is missing"};
    if (Outcome sliced = SpriteSlice(); !sliced)
        return sliced;
    Result<ParsedAnimation> animation = ReadAnimation(animationJson->text);
    if (!animation)
        return Error{animation.Message()};
    // Kept in the member because the preview later reads the duration and the stage scale from it.
    parsed = std::move(*animation);
    Result<FlatAnimation> nodes = AnimationPreprocessor::Run(parsed);
    if (!nodes)
        return Error{nodes.Message()};
    flat = std::move(*nodes);
    MakeObjects();
    // Set last, so a failure in any step above leaves HasFailed true.
    isReady = true;
    return Done{};
}

Outcome MainAnimation::SpriteSlice()
{
    const Result<std::vector<SubSprite>> places = ReadSpriteMap(spritemapJson->text);
    if (!places)
        return Error{places.Message()};
    // Sprites that were given take precedence over the texture.
    if (sprites.empty() && spritemap)
        CutSprites(*places);
    LogInfo("Sprite Count: {}", sprites.size());
    // Empty references are skipped. Names must be unique because nodes refer to their sprites by
    // name.
    for (const SpriteRef& sprite : sprites)
        if (sprite && !spriteTable.try_emplace(sprite->name, AtlasSpriteEntry{sprite, sprite->name}).second)
            return Error{"two sprites are named \"" + sprite->name + "\""};
    for (const SubSprite& place : *places) {
        const auto found = spriteTable.find(place.name);
        // Only a rotated place must have its sprite, as the flag is stored in its entry. A rotated
        // place that CutSprites skipped therefore makes the whole figure fail, while an upright
        // one is tolerated.
        if (place.rotated && found == spriteTable.end())
            return Error{"there is no sprite \"" + place.name + "\""};
        if (place.rotated)
            found->second.rotated = true;
    }
    return Done{};
}

void MainAnimation::CutSprites(const std::vector<SubSprite>& places)
{
    const Rect whole{0, 0, float(spritemap->Width()), float(spritemap->Height())};
    for (const SubSprite& place : places) {
        // The map counts y from the top, the texture rectangle from the bottom. In a texture 100
        // high, a place at y 10 with height 20 starts at 100 - 10 - 20 = 70.
        const Rect wanted{float(place.x), whole.height - float(place.y) - float(place.h), float(place.w),
                          float(place.h)};
        // A place that sticks out is cut down to the part inside the texture. It is dropped if
        // less than one pixel remains in either direction.
        const Rect there = Intersection(wanted, whole);
        if (there.width < 1 || there.height < 1) {
            LogWarning("{}: \"{}\" lies outside its texture", Name(), place.name);
            continue;
        }
        Sprite sprite = *MakeSprite(spritemap, there);
        // SpriteSlice enters the sprite in spriteTable under this name, so it must match the map.
        sprite.name = place.name;
        sprites.push_back(std::make_shared<Sprite>(std::move(sprite)));
    }
}

void MainAnimation::MakeObjects()
{
    for (AtlasAnimationData* node : flat.order) {
        node->sceneObject = CreateObject(node->name);
        if (!node->matrixByFrame.empty() || !node->spriteKind.empty())
            node->sceneObject->Add<ClipPlayer>();
        // Hidden until UpdateTimeline finds a sprite for the frame. Nodes that never show a sprite
        // get no renderer, so DisplayOf returns null for them.
        if (!node->spriteByFrame.empty())
            node->sceneObject->Add<SpriteRenderer>()->visible = false;
    }
}

void MainAnimation::OnDestroyed()
{
    // `flat` is filled right before MakeObjects, so after a failed read this list is empty.
    for (const AtlasAnimationData* node : flat.order)
        Destroy(node->sceneObject);
}

int MainAnimation::SpriteCount(const std::string& folder)
{
    return int(std::ranges::count_if(ListFiles(folder), [](const std::string& file) {
        // Counts "spritemap1.png" but not "spritemap1.json". If "spritemap" is absent, find
        // returns npos, which is not less than `dot`.
        const size_t dot = file.rfind('.');
        return dot != file.npos && file.find("png", dot) != file.npos && file.find("spritemap") < dot;
    }));
}

// Playing

void MainAnimation::PlayAnimation(const std::string& state)
{
    const Ref<Animator> animator = Get<Animator>();
    if (!animator)
        return PlayAnimationInChild(state);
    HideAllGameObjects();
    animator->Play(state);
}

void MainAnimation::PlayAnimationInChild(const std::string& state)
{
    // The player and the animator are looked up separately, so either may be missing without
    // stopping the other step.
    if (const Ref<MainAnimation> player = GetObject().GetInChildren<MainAnimation>())
        player->HideAllGameObjects();
    if (const Ref<Animator> animator = GetObject().GetInChildren<Animator>())
        animator->Play(state);
}

// The preview

static Ref<SpriteRenderer> DisplayOf(const AtlasAnimationData& node)
{
    return node.sceneObject ? node.sceneObject->Get<SpriteRenderer>() : nullptr;
}

void MainAnimation::HideAllGameObjects()
{
    for (const AtlasAnimationData* node : flat.order)
        if (const Ref<SpriteRenderer> display = DisplayOf(*node))
            display->visible = false;
}

void MainAnimation::PlayAnimation(const std::string&, Ref<Object>)
{
    ApplyStageScale();
    currentFrame = startFrame;
}

void MainAnimation::ApplyStageScale()
{
    // The sum is NaN if one of the parts is, so a single test covers all three.
    const Vec3 scale = GetScaling();
    const Ref<Object> root = flat.nodes.empty() ? nullptr : flat.nodes.front()->sceneObject;
    if (!root || std::isnan(scale.x + scale.y + scale.z) || scale == Vec3(1, 1, 1))
        return;
    // A part of 0 would flatten the figure, so it counts as 1: (2, 0, 0) scales by (2, 1, 1).
    const auto orOne = [](float part) { return part == 0 ? 1 : part; };
    root->transform.SetLocalScale(root->transform.LocalScale() * Vec3(orOne(scale.x), orOne(scale.y), orOne(scale.z)));
}

static std::string Written(const Color& color)
{
    return fmt::format("RGBA({:.3f}, {:.3f}, {:.3f}, {:.3f})", color.r, color.g, color.b, color.a);
}

void MainAnimation::UpdateTimeline(float)
{
    for (const AtlasAnimationData* node : flat.order) {
        const Ref<SpriteRenderer> display = DisplayOf(*node);
        if (!display)
            continue;
        const auto shown = node->spriteByFrame.find(currentFrame);
        // Either lookup may miss: the node may have no sprite in this frame, or the table no
        // sprite of that name.
        const auto entry = shown == node->spriteByFrame.end() ? spriteTable.end() : spriteTable.find(shown->second);
        if (entry != spriteTable.end()) {
            display->sprite = entry->second.sprite;
            display->visible = true;
            if (entry->second.rotated) {
                display->flipX = display->flipY = true;
                LogInfo("Rotated {} {}", node->name, entry->first);
            }
        }
        if (auto order = node->sortingOrderByFrame.find(currentFrame); order != node->sortingOrderByFrame.end()) {
            // The smallest order is in front, as in AtlasImage::Draw, which paints the greatest
            // first. The renderer sorts the other way, hence the sign.
            display->sortingOrder = -order->second;
            LogInfo("Sorting Order {} {}", node->name, order->second);
        }
        if (auto color = node->colourByFrame.find(currentFrame); color != node->colourByFrame.end())
            LogInfo("Color {} {} {}", node->name, Written(color->second.multiplier), Written(color->second.offset));
    }
    // The duration wraps first, if there is one, and then the preview range. With a range of 5 to
    // 9 in a timeline of 20 frames, 9 is followed by 5.
    ++currentFrame;
    if (parsed.MainTimeline.TimelineDuration > 0)
        currentFrame %= parsed.MainTimeline.TimelineDuration;
    if (currentFrame > endFrame)
        currentFrame = startFrame;
}

} // namespace rvx::Animate
