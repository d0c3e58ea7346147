/*
 * Covers the screen with icons by means of two routines. StartLoading hides the icons, shows the
 * background and starts ShowIcons, which pops them in one by one in random order. EndLoading
 * starts Close, which pops out those whose scale isn't zero and then hides background and content.
 * Both routines space the icons by StepTime, and OnClick pops out a single icon.
 */
#include "game/ui/loading/SceneLoadingIcon.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "game/data/DebugLog.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/KeptTemplate.h"
#include "game/ui/loading/RandomPick.h"
#include "game/ui/loading/ShortWait.h"

namespace rvx {

using namespace engine;

DESCRIBE(SceneLoadingIcon)
{
    FIELDS(bg, content, onShow, onHide, onBtnClick, animTime, iconAnimTime, scaleTo, loadingImage, loadingSprites)
    FIELDS(soundFxIcons)
    CALLABLE(StartLoading, EndLoading, OnClick)
}

Ref<SceneLoadingIcon> SceneLoadingIcon::Instance() { return KeptTemplate(instance, "SceneLoadingCanvasIcon"); }

void SceneLoadingIcon::OnCreated()
{
    if (!instance)
        instance = this;
}

void SceneLoadingIcon::StartLoading()
{
    for (const Ref<Image>& icon : loadingImage)
        icon->GetObject().SetActive(false);
    bg->SetActive(true);
    content->SetActive(true);
    if (!onShow.IsEmpty()) {
        onShow();
        DebugLog::Log("On show sceneloadingIcon");
    }
    Start(this, ShowIcons());
}

void SceneLoadingIcon::EndLoading() { Start(this, Close()); }

Routine SceneLoadingIcon::ShowIcons()
{
    Shuffle(loadingImage, SharedRandom());
    for (size_t i = 0; i < loadingImage.size(); ++i) {
        PopIn(loadingImage[i]);
        // With an animTime of 0.2 and ten icons, the next one starts after 0.02 seconds, while
        // this one still grows for its 0.05.
        co_await Seconds(StepTime());
    }
}

void SceneLoadingIcon::PopIn(Ref<Image> icon)
{
    if (const SpriteRef* sprite = RandomPick(loadingSprites))
        icon->SetSprite(*sprite);
    Object& object = icon->GetObject();
    object.transform.SetRotation({0, 0, float(SharedRandom().Int(0, 360))});
    object.SetActive(true);
    object.SetLastSibling();
    object.transform.SetLocalScale({});
    Scale(icon, scaleTo, iconAnimTime).Ease(Ease::OutBack);
    PlayIconSound();
}

void SceneLoadingIcon::PopOut(Ref<Image> icon)
{
    Scale(icon, 0, iconAnimTime).Ease(Ease::InBack);
    PlayIconSound();
}

void SceneLoadingIcon::PlayIconSound()
{
    if (const AudioClipRef* clip = RandomPick(soundFxIcons))
        AudioManager2::Instance().PlaySFX(*clip, "");
}

Routine SceneLoadingIcon::Close()
{
    if (!onHide.IsEmpty()) {
        onHide();
        DebugLog::Log("On hide sceneloadingIcon");
    }
    // If the background is already hidden, no icon pops out and no sound plays, as when
    // ScreenReady ends an overlay that wasn't in use. An empty list never reaches StepTime, which
    // divides by its size.
    for (size_t i = 0; bg->IsActive() && i < loadingImage.size(); ++i) {
        // Icons that were tapped away have shrunk to zero; each would otherwise cost another step
        // and sound.
        if (loadingImage[i]->GetTransform().LocalScale() == Vec3{})
            continue;
        PopOut(loadingImage[i]);
        co_await ShortWait(StepTime());
    }
    bg->SetActive(false);
    content->SetActive(false);
}

void SceneLoadingIcon::OnClick()
{
    onBtnClick();
    // Makes the first active icon below a random one. Each tap pops out one icon at most.
    Shuffle(loadingImage, SharedRandom());
    for (const Ref<Image>& icon : loadingImage)
        if (icon->GetObject().IsActive())
            return PopOut(icon);
}

} // namespace rvx
