// Sets up the screen of the loop music for upright and wide windows, and turns it.
#include "engine/app/Analytics.h"
#include "engine/motion/TransformTweens.h"
#include "engine/scene/Resources.h"
#include "engine/view/Screen.h"
#include "game/core/ChildFinder.h"
#include "game/core/SetShown.h"
#include "game/data/GameConfig.h"
#include "game/levels/DataTransaction.h"
#include "game/levels/SongCatalog.h"
#include "game/levels/SongRun.h"
#include "game/modes/loops/LoopGameActionTrackingController.h"
#include "game/modes/loops/MusicLoopGameController.h"
#include "game/play/stage/InWideWindow.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/layout/BannerArea.h"
#include "game/ui/loading/SceneLoading.h"
#include "game/ui/loading/SceneLoadingIcon.h"

#include <algorithm>

namespace rvx {

using namespace engine;

static bool IsToLie() { return SongRun::ins && SceneController::IsLandscape(SongRun::ins->GetSceneGameName()); }

void MusicLoopGameController::OnCreated()
{
    SceneController::OnCreated();
    IOtherPlay::current = instance = this;
}

void MusicLoopGameController::OnStarted()
{
    SceneLoading::Instance()->EndLoading();
    SceneLoadingIcon::Instance()->EndLoading();
    AudioManager2::Instance().StopBGM();
    Init();
    isSetUp = true;
}

/// Fills the places again if the stage was disabled before this was finished.
void MusicLoopGameController::OnEnabled()
{
    if (isSetUp && !areSlotsReady)
        Start(this, InitSlots());
}

void MusicLoopGameController::Init()
{
    isWide = IsToLie();
    currentSong = SongCatalog::ins ? SongCatalog::ins->GetCurrentSong() : nullptr;
    mainCamera = Camera::Main();
    const Ref<Object> map = FindObject("MapCamera");
    mapCamera = map ? map->Get<Camera>() : nullptr;
    loopMusicController->onLoop.Add(this, [this] { OnLoop(); });
    designSize = mainCamera->size;
    designMapSize = mapCamera ? mapCamera->size : 0;
    designMapY = mapCamera ? mapCamera->GetTransform().Position().y : 0;
    FitCameras();
    CollectIcons();
    PrepareTwins();
    ChildFinder::SetLayerRecursively(&GetObject(), "Map");
    Start(this, InitSlots());
    SetupGameUI();
    Analytics::Design("Tuvo_Start:MusicLoopGame");
}

void MusicLoopGameController::OnFrame()
{
    FitCameras();
    FollowWindow();
}

/// Loads the scene again if the window has changed between upright and wide. The button that turns the screen is only
/// shown in upright windows.
void MusicLoopGameController::FollowWindow()
{
    if (!areSlotsReady || isChangingScene || !currentSong)
        return;
    const bool canTurn = !Screen::IsWindowWide() && currentSong->IsGameModeAvailable(GameMode::FreePlayLandscape);
    if (buttonRotate)
        buttonRotate->GetObject().SetActive(canTurn);
    if (topBarMenuUI)
        SetShown(topBarMenuUI->buttonRotateScreen, canTurn);
    if (isWide == IsToLie())
        return;
    HandOver();
    LoadScene(SongRun::ins->GetSceneGameName());
}

void MusicLoopGameController::FitCameras()
{
    if (isUseCustomGameUI)
        return;
    constexpr float Least = 3.5f, Most = 10;
    const float ratio = isWide ? 16 / 9.0f : 9 / 16.0f;
    const float aspect = mainCamera->Aspect();
    mainCamera->size = std::clamp(designSize * ratio / aspect, Least, Most);
    if (isWide)
        mainCamera->size *= GameConfig::LANDSCAPE_CAMERA_ZOOM_OUT;
    if (mapCamera) // a wider window shows more of the stage at its sides, and the same height of it
        mapCamera->size = designMapSize * std::max(1.0f, ratio / aspect);
    KeepStageAboveIcons();
}

/// If a banner moves the icons up, zooms out. The upper edge of the stage stays where it is, and the icons cover no
/// more of the stage than without the banner.
void MusicLoopGameController::KeepStageAboveIcons()
{
    const Ref<Object> panel = listIconScrollRect ? listIconScrollRect->GetObject().Parent() : nullptr;
    if (!mapCamera || !panel)
        return;
    const Rect rect = panel->transform.LocalRect();
    const float room = float(Screen::Height()) - Canvas::ScreenPoint(*panel, {0, rect.y + rect.height}).y;
    const float banner = float(Screen::Width()) * BannerArea::heightDevideWidth, size = mapCamera->size;
    if (room > 0)
        mapCamera->size *= (room + banner) / room;
    const Vec3 place = mapCamera->GetTransform().Position();
    mapCamera->GetTransform().SetPosition({place.x, designMapY + size - mapCamera->size, place.z});
}

void MusicLoopGameController::CollectIcons()
{
    Ref<Object> others = FindObject("IconsAds");
    if (!others)
        others = FindObject("IconsAds", true);
    loopCharacterIcons = FindAll<LoopCharacterIcon>(true);
    if (others)
        std::erase_if(loopCharacterIcons, [&](const IconRef& icon) { return icon->GetObject().IsBelow(*others); });
}

/// Connects the light and dark versions of each singer in both directions, because the data has only one of these
/// references. If the singer is in the scene, a copy of its other version is created beside it.
void MusicLoopGameController::PrepareTwins()
{
    for (const IconRef& icon : loopCharacterIcons) {
        const Ref<LoopCharacter> singer = icon->character;
        if (!singer || !singer->swapCharacter)
            continue;
        if (!singer->swapCharacter->swapCharacter)
            singer->swapCharacter->swapCharacter = singer;
        if (!singer->GetObject().Parent() || singer->swapCharacter->GetObject().Parent())
            continue;
        Ref<LoopCharacter> twin = Instantiate(singer->swapCharacter, singer->GetObject().Parent());
        twin->GetObject().SetActive(false);
        singer->swapCharacter = twin;
        twin->swapCharacter = singer;
    }
}

Routine MusicLoopGameController::InitSlots()
{
    std::ranges::stable_sort(loopCharacterSlots, {},
                             [](const SlotRef& slot) { return slot->GetTransform().Position().x; });
    for (const SlotRef& slot : std::vector(loopCharacterSlots))
        co_await slot->InitCoroutine();
    LoopGameActionTrackingController::Instance().Init();
    areSlotsReady = true;
    gameState = MusicLoopGameState::PLAYING;
    SelectNextSlot();
    RestoreLineUp();
    if (!currentSong)
        co_return;
    LoopGameActionTrackingController::Instance().TakeOver(currentSong->id);
    if (topBarMenuUI)
        topBarMenuUI->ShowRecording();
}

/// Puts the singers back on their places after the screen was turned. A replay fills the places itself.
void MusicLoopGameController::RestoreLineUp()
{
    DataTransaction& handedOver = DataTransaction::Instance();
    const LoopActions actions = std::exchange(handedOver.currentLoopGameState, {});
    if (!currentSong || std::exchange(handedOver.currentLoopGameSong, "") != currentSong->id || IsPreviewing())
        return;
    for (const auto& action : actions)
        LoopGameActionTrackingController::PlayAction(*action);
}

// The interface

static void Fill(Object& element, const Ref<Object>& parent)
{
    element.SetParent(parent, false);
    element.transform.SetLocalScale({1, 1, 1});
    element.transform.SetLocalPosition({});
    RectShape shape = *element.transform.Shape();
    shape.SetOffsets({}, {});
    element.transform.SetShape(shape);
}

void MusicLoopGameController::SetupGameUI()
{
    const Ref<Object> root = GetObject().Parent();
    portraitCanvas = root ? root->GetInChildren<Canvas>() : nullptr;
    if (!portraitCanvas)
        return;
    if (!isUseCustomGameUI)
        AddTopBar();
    if (isWide)
        SetupLandscapeUI();
    const Ref<Canvas> canvas = UsedCanvas();
    listIconScrollRect = canvas ? canvas->GetObject().GetInChildren<ScrollView>(true) : nullptr;
    SetupIconDragAndDrop();
}

void MusicLoopGameController::AddTopBar()
{
    const Ref<Object> safeArea = portraitCanvas->GetObject().Find("SafeArea");
    const Ref<Object> source = Resources::Template("Prefabs/Tuvo/TuvoGameUI");
    if (!safeArea || !source)
        return;
    for (size_t i = 0; i < safeArea->ChildCount(); ++i) {
        const Ref<Object> child = safeArea->Child(i);
        if (child && child->name != "Icons" && child->tag != "LayerSkip")
            Destroy(child);
    }
    topBarMenuUI = Instantiate(source)->Get<LoopGameTopBarMenuUI>();
    Fill(topBarMenuUI->GetObject(), safeArea);
    loopMusicController->timeBar = topBarMenuUI->timeBar;
}

void MusicLoopGameController::SetupLandscapeUI()
{
    const Ref<Object> icons = portraitCanvas->GetObject().FindDeep("Icons");
    const Ref<Object> source = Resources::Template("Prefabs/TuvoCanvasLandscape");
    if (!source)
        return;
    if (icons)
        icons->SetActive(false);
    const Ref<Object> lying = Instantiate(source, GetObject().Parent());
    landscapeCanvas = lying->Get<Canvas>();
    landscapeCanvas->sortingOrder = portraitCanvas->sortingOrder;
    const Ref<Object> safeArea = lying->Find("SafeArea");
    if (safeArea) {
        BannerArea::RaiseAbove(*safeArea);
        if (BannerArea::ins)
            BannerArea::ins->onSizeChanged.Add(this, [safeArea] { BannerArea::RaiseAbove(*safeArea); });
    }
    if (topBarMenuUI && safeArea)
        Fill(topBarMenuUI->GetObject(), safeArea);

    loopCharacterIconParentLandscape = lying->FindDeep("TuvoLandscapeIconContent");
    for (auto icon = loopCharacterIcons.rbegin(); icon != loopCharacterIcons.rend(); ++icon) {
        Object& object = (*icon)->GetObject();
        if (!loopCharacterIconParentLandscape || (icons && !object.IsBelow(*icons)))
            continue;
        object.SetParent(loopCharacterIconParentLandscape, false);
        object.SetSiblingIndex(0);
        object.transform.SetLocalScale({1, 1, 1});
    }

    constexpr float MarkHeight = 3.6f; // the whole mark is visible, even above the upper shelf
    for (const Ref<LoopCharacterSlot>& slot : FindAll<LoopCharacterSlot>())
        if (slot->gSelected) {
            Transform& mark = slot->gSelected->transform;
            mark.SetLocalPosition({mark.LocalPosition().x, MarkHeight, mark.LocalPosition().z});
        }
    for (const Ref<InWideWindow>& part : GetObject().AllInChildren<InWideWindow>(true))
        part->Use(true);
    if (Ref<Object> stage = GetObject().Child(0)) { // singers who jump on the upper shelf stay visible
        stage->transform.SetLocalScale({1.85f, 1.85f, 1.85f});
        stage->transform.SetLocalPosition({0, -1.56f, 0});
    }
}

void MusicLoopGameController::SetupIconDragAndDrop()
{
    const Ref<Object> source = Resources::Template("Prefabs/Tuvo/LoopCharacterIconDragAndDrop");
    const Ref<Canvas> canvas = UsedCanvas();
    if (!source || !canvas)
        return;
    currentLoopCharacterIconDragAndDrop = Instantiate(source)->Get<LoopCharacterIconDragAndDrop>();
    currentLoopCharacterIconDragAndDrop->canvas = canvas;
    Fill(currentLoopCharacterIconDragAndDrop->GetObject(), &canvas->GetObject());
    currentLoopCharacterIconDragAndDrop->Hide();
}

// Turning the screen

/// Passes the singers and the recording on to the next screen.
void MusicLoopGameController::HandOver()
{
    DataTransaction::Instance().currentLoopGameState = GetLineUp();
    DataTransaction::Instance().currentLoopGameSong = currentSong->id;
    LoopGameActionTrackingController::Instance().HandOver(currentSong->id);
}

/// Ignores further taps while the scene is changing.
void MusicLoopGameController::OnClickButtonRotateScreen()
{
    if (isChangingScene || !currentSong)
        return;
    isChangingScene = true;
    HandOver();
    SongCatalog::ins->SetGameMode(isWide ? GameMode::FreePlay : GameMode::FreePlayLandscape);
    Start(this, RotateRoutine());
}

Routine MusicLoopGameController::RotateRoutine()
{
    SceneLoadingIcon::Instance()->StartLoading();
    loadingSceneName = SongRun::ins->GetSceneGameName();
    loadSceneOperation = LoadSceneAsync(loadingSceneName, false);
    co_await SecondsReal(SceneLoadingIcon::Instance()->AnimTime());
    ShowAdBefore(true, [this] { ReplayCorCorFinish(); });
}

void MusicLoopGameController::ReplayCorCorFinish() { loadSceneOperation->allowActivation = true; }

} // namespace rvx
