/*
 * Steps through a list of sprites and hands the current one to the sprite targets on the same
 * object. Both ways to play go through Restart, which resets the timer and the index and shows the
 * first picture. One callback, shared by all running animations, then advances each by the time of
 * the frame.
 */
#include "engine/view/ImageAnimate.h"

#include "engine/object/Describe.h"
#include "engine/object/Running.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"

namespace engine {

DESCRIBE(SpriteListData) { FIELDS(sprites) }

DESCRIBE(ImageAnimateData) { FIELDS(name, spriteList) }

DESCRIBE(ImageAnimate)
{
    OPEN_CLASS()
    FIELDS(spriteList, dataList, timeChange, isLoop, autoPlay)
    OVERLOADED(Play)
    CALLABLE(Stop, UpdateSprite)
}

void ImageAnimate::OnStarted()
{
    static const InFrame inFrame(Phase::Animators, [] {
        ForEachRunning<ImageAnimate>([](ImageAnimate& animation) { animation.Advance(Time::Delta()); });
    });
    Prepare();
    if (autoPlay)
        Play();
}

/// Finds the components that show the pictures. Also called by UpdateSprite, which other code may call before
/// OnStarted.
void ImageAnimate::Prepare()
{
    // Once targets are found, they are kept, and components added later aren't noticed. While
    // there are none, each call searches again.
    if (!targets.empty())
        return;
    for (Component* component : GetObject().Components())
        if (auto* target = dynamic_cast<SpriteTarget*>(component))
            targets.push_back(target);
    if (currentSprites.empty())
        currentSprites = spriteList;
}

void ImageAnimate::Play() { Restart(spriteList); }

void ImageAnimate::Play(const std::string& name)
{
    auto named = std::find_if(dataList.begin(), dataList.end(), [&](const auto& data) { return data.name == name; });
    Restart(named == dataList.end() ? spriteList : named->spriteList);
}

void ImageAnimate::Restart(const SpriteList& sprites)
{
    currentSprites = sprites;
    frameTimer = 0;
    frameIndex = 0;
    isPlaying = true;
    UpdateSprite(0);
}

void ImageAnimate::Stop()
{
    isPlaying = false;
    // For an empty list this is -1, which UpdateSprite ignores.
    frameIndex = int(currentSprites.size()) - 1;
    UpdateSprite(frameIndex);
}

void ImageAnimate::UpdateSprite(int index)
{
    Prepare();
    if (currentSprites.empty() || index < 0)
        return;
    // While looping, the index grows past the end and wraps here: with 3 sprites, index 7 shows
    // sprite 1.
    const SpriteRef& sprite = currentSprites[size_t(index) % currentSprites.size()];
    for (const Ref<SpriteTarget>& target : targets)
        if (target)
            target->SetSprite(sprite);
}

void ImageAnimate::UpdateSpriteList(SpriteList sprites)
{
    spriteList = std::move(sprites);
    Play();
}

/// Shows the next picture if its time has come. After a slow frame, each update shows one picture, so that none is
/// skipped.
void ImageAnimate::Advance(float seconds)
{
    if (!isPlaying || timeChange <= 0 || currentSprites.empty() || targets.empty())
        return;
    frameTimer += seconds;
    if (frameTimer <= timeChange)
        return;
    // Keeps the remainder, so that the pace doesn't drift: with a period of 0.1, a timer of 0.13
    // goes on from 0.03.
    frameTimer -= timeChange;
    // The index rises after the picture is shown, so the first step after Restart shows picture 0
    // again. Without a loop, the third step of 3 pictures shows picture 2, raises the index to 3
    // and ends the animation.
    UpdateSprite(frameIndex++);
    if (!isLoop && frameIndex >= int(currentSprites.size()))
        isPlaying = false;
}

} // namespace engine
