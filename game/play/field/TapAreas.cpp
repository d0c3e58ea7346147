// Positions of the tap areas, and how they are replaced during a song.
#include "engine/motion/TransformTweens.h"
#include "engine/object/World.h"
#include "engine/view/Camera.h"
#include "engine/view/ImageAnimate.h"
#include "engine/view/Screen.h"
#include "game/ads/AdsManager.h"
#include "game/core/ChildFinder.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "game/play/GameController.h"
#include "game/play/field/FieldLayout.h"
#include "game/play/field/FieldLooks.h"
#include "game/play/field/TapAreaController.h"
#include "game/play/music/MusicController.h"

#include <algorithm>

namespace rvx {

using namespace engine;

/// Returns the lowest position above the banner, in pixels. The player may have chosen a lower one while there was no
/// banner.
static float LowestPlaceAboveBanner(AdsManager& ads)
{
    constexpr float HalfTarget = 0.065f; // of the screen's height
    return ads.GetBannerHeight() + float(Screen::Height()) * HalfTarget;
}

/// Returns the height before scaling with cameraSizeRatio. Keeps the whole tap area visible: a broad screen shows less
/// of the lower part of the scene, and a banner covers more of it.
float GameController::CalculateTapAreaPositionY()
{
    if (IsHasNoteDownToUp())
        return GameConfig::LINE_POS_Y;
    const float size = fieldLayout.designSize;
    constexpr float HalfTarget = 0.6f;
    const Ref<AdsManager> ads = AdsManager::ins;
    const bool hasBanner = ads && ads->IsBannerDisplayed();
    const float banner = hasBanner ? ads->GetBannerHeight() / Screen::SafeArea().height * 2 * size - size : -size;
    const float lowest = mainCameraBaseSize > 0 ? HalfTarget / mainCameraBaseSize * size + banner : banner;
    const float height =
        std::max(lowest, SettingController::TapAreaPosition(hasBanner ? LowestPlaceAboveBanner(*ads) : 0));
    constexpr int Low = 0;
    if (SettingController::TapAreaPositionSetting != Low || !hasBanner)
        return height;
    // Leaves some room above the banner, but doesn't go higher than the medium position if the banner leaves that free.
    return std::max(height, std::clamp(GameConfig::LINE_POS_Y, banner + HalfTarget,
                                       banner + std::max(HalfTarget, GameConfig::LINE_POS_Y_OFFSET_LOW)));
}

void GameController::LoadTapAreaPositionConfig()
{
    tapAreaPositionY = CalculateTapAreaPositionY();
    tapArea2PositionY = GameConfig::PERFECT_LINE_POS_Y;
}

void GameController::UpdateTapAreaPosition(float duration)
{
    if (!tTapArea)
        return;
    KillTweens("UpdateTapAreaPosition1");
    // Runs in a pause too, because players change the position there and want to see the result.
    MoveY(tTapArea, tapAreaPositionY * cameraSizeRatio, duration).Id("UpdateTapAreaPosition1").Unscaled();
    const float depth = tTapArea->transform.Position().z;
    for (const ObjectRef& point : defaulBoxPos) {
        Vec3 place = point->transform.Position();
        point->transform.SetPosition({place.x, place.y, depth});
    }
    if (!UsesSecondTapArea() || !tTapArea2)
        return;
    KillTweens("UpdateTapAreaPosition2");
    MoveY(tTapArea2, tapArea2PositionY * cameraSizeRatio, duration).Id("UpdateTapAreaPosition2").Unscaled();
}

bool GameController::UsesSecondTapArea() { return isNoteDownToUp || isTwoJivlerMode; }

// Another tap area during a song

/// Returns the objects that a stage has added to its tap area, without the targets.
static std::vector<Ref<Object>> Decorations(const Object& area, const TapAreaController& controller)
{
    std::vector<Ref<Object>> found;
    for (size_t i = 0; i < area.ChildCount(); ++i) {
        Ref<Object> child = area.Child(i);
        auto isTarget = [&](const TapAreaController::Sprites& sprites) {
            return std::any_of(sprites.begin(), sprites.end(),
                               [&](const auto& s) { return &s->GetObject() == &*child; });
        };
        if (!isTarget(controller.sNotesLayer1) && !isTarget(controller.sNotesLayer2))
            found.push_back(child);
    }
    return found;
}

void FieldLooks::MoveDecorations(ObjectRef from, ObjectRef to)
{
    if (Ref<TapAreaController> controller = from->Get<TapAreaController>())
        for (const ObjectRef& child : Decorations(*from, *controller))
            child->SetParent(to);
}

GameController::ObjectRef FieldLooks::ReplaceTapArea(ObjectRef old, ObjectRef source)
{
    ObjectRef area = Instantiate(source, old->Parent());
    area->transform.SetPosition(old->transform.Position());
    area->transform.SetLocalScale(source->transform.LocalScale());
    play.musicController->Remove(old);
    return area;
}

void GameController::ChangeTapArea(ObjectRef source)
{
    ObjectRef old = tTapArea;
    tTapArea = fieldLooks.ReplaceTapArea(old, source);
    FieldLooks::MoveDecorations(old, tTapArea);
    DestroyNow(old);
    fieldLooks.UseTapArea(tTapArea, listTouchEffect, tapAreaController);
    tTapArea->SetActive(true);
    if (UsesSecondTapArea()) {
        old = tTapArea2;
        tTapArea2 = fieldLooks.ReplaceTapArea(old, source);
        Destroy(old);
        fieldLooks.UseTapArea(tTapArea2, listNoteTargetEffect, tapAreaController2);
        tTapArea2->SetActive(true);
    }
    SetTapAreaTransparent();
    ResetTapAreaRenderLayer();
}

void FieldLooks::UseTapArea(ObjectRef area, TouchAnimations& animations, Ref<TapAreaController>& controller)
{
    animations = area->AllInChildren<ImageAnimate>();
    controller = area->Get<Animator>() ? area->Get<TapAreaController>() : nullptr;
    play.musicController->Add(area);
}

// Transparency and layers

void GameController::SetTapAreaTransparent()
{
    const float alpha = SettingController::TapAreaTransparentEnabled ? 155 / 255.0f : 1;
    for (const ObjectRef& area : {tTapArea, tTapArea2})
        if (Ref<TapAreaController> controller = area ? area->Get<TapAreaController>() : nullptr)
            controller->UpdateTransparent(alpha);
}

void GameController::ResetTapAreaRenderLayer()
{
    for (const ObjectRef& area : {tTapArea, tTapArea2})
        if (area)
            ChildFinder::SetLayerRecursively(area, "Default");
}

} // namespace rvx
