/*
 * Sets up the music battle and changes its phase with the loops of the music. OnStarted calls
 * InitBattle, which prepares cameras and places and subscribes to the clock, and then StartBattle,
 * which fills the data of both sides. After that, OnLoop starts the phases until the state is
 * GAME_OVER, while FitCameras adapts the view to the window in each frame.
 */
#include "game/modes/battle/MusicBattleGameController.h"

#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/view/Camera.h"
#include "game/ads/AdsManager.h"
#include "game/data/GameConfig.h"
#include "game/levels/ModeChoice.h"
#include "game/sound/AudioManager2.h"
#include "game/ui/loading/ScreenReady.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE_ENUM(BattleState, PREPARING, ATTACKING, GAME_OVER)

DESCRIBE(MusicBattleGameController)
{
    BASES(SceneController, IOtherPlay)
    FIELDS(listPlayerCharacterSlots, listEnemyCharacterSlots, listCharacterDeckUI, listPlayerCharacters)
    FIELDS(listEnemyCharacters, battleMusicLoopController, numPlayerCharacterAvailable, numEnemyCharacterAvailable)
    FIELDS(gameUI, iconHand)
    RUNTIME(gameState, currentSlotSelected)
}

MusicBattlePlayerData::MusicBattlePlayerData(Singers pool, int available)
    : listCharacters(std::move(pool)), numCharacterAvailable(available)
{
    // The list holds references, so the values are added to the singer itself. A singer in the
    // lists of both sides keeps the values it got first.
    for (const Ref<LoopCharacter>& singer : listCharacters)
        if (!singer->musicBattleCharacter) {
            singer->musicBattleCharacter = singer->GetObject().Add<MusicBattleCharacter>();
            singer->musicBattleCharacter->RandomParam();
        }
}

void MusicBattleGameController::OnStarted()
{
    AudioManager2::Instance().StopBGM(); // the singers play their own music
    if (AdsManager::ins)
        AdsManager::ins->hideBannerView(true); // a banner would move the cards up over the lowest places
    InitBattle();
    StartBattle();
    ScreenReady();
}

void MusicBattleGameController::OnDestroyed()
{
    if (AdsManager::ins)
        AdsManager::ins->showBannerView(false);
}

void MusicBattleGameController::InitBattle()
{
    mainCamera = Camera::Main();
    if (const Ref<Object> map = FindObject("MapCamera"))
        mapCamera = map->Get<Camera>();
    // Must be read before FitCameras, which overwrites the camera sizes and calculates them from
    // these values each time. Otherwise the changes would add up from frame to frame.
    designSize = mainCamera->size;
    designMapSize = mapCamera ? mapCamera->size : 0;
    places = FindAll<WidePlace>();
    FitCameras();
    battleMusicLoopController->onLoop.Add(this, [this] { OnLoop(); });
    battleMusicLoopController->onBeat.Add(this, [this] { OnBeat(); });
    // FindTarget finds the opposite place by slotIndex, and PlanAttacks chooses the opposing list
    // by isMyPlayer, so both must match the lists.
    auto number = [](const Slots& slots, bool isMine) {
        for (size_t i = 0; i < slots.size(); ++i) {
            slots[i]->slotIndex = int(i);
            slots[i]->isMyPlayer = isMine;
        }
    };
    number(listPlayerCharacterSlots, true);
    number(listEnemyCharacterSlots, false);
}

void MusicBattleGameController::FitCameras()
{
    const bool isWide = ModeChoice::ins && ModeChoice::ins->IsPCMode();
    // The designed aspect divided by the present one. An upright window with aspect 0.5 gives
    // 0.5625 / 0.5 = 1.125, so a size of 5 becomes 5.625 and the full width stays visible. The
    // lower limit must not exceed 10, as std::clamp requires.
    const float ratio = (isWide ? 16 / 9.0f : 9 / 16.0f) / mainCamera->Aspect();
    // In an upright layout, places, counters and cards are above each other, so a wider window only shows more at the
    // sides.
    mainCamera->size = std::clamp(designSize * ratio, isWide ? 3.5f : designSize, 10.0f);
    if (isWide)
        mainCamera->size *= GameConfig::LANDSCAPE_CAMERA_ZOOM_OUT;
    if (mapCamera)
        mapCamera->size = designMapSize * ratio;
    constexpr float Nearer = 0.35f;
    ArrangeForWindowWidth();
    // Done after ArrangeForWindowWidth, which updates room. At room 1, a size of 6.75 becomes 5.
    mainCamera->size /= 1 + Nearer * room;
}

/// Arranges places and cards for the window. In a wide window, the places are further apart, in two rows, and the cards
/// are larger.
void MusicBattleGameController::ArrangeForWindowWidth()
{
    const float now = WidePlace::Room();
    // Called in each frame, but arranges only when the value has changed. The initial -1 differs
    // from the values for real windows, so the first call arranges too.
    if (std::exchange(room, now) == now)
        return;
    for (const Ref<WidePlace>& place : places)
        place->Arrange(room);
    gameUI->EnlargeCards(room);
    // The selected place may have moved, so the hand must follow it.
    ShowNextPlace();
}

void MusicBattleGameController::StartBattle()
{
    currentTurn = 0;
    // Keeps the number from the start. Placing singers lowers numPlayerCharacterAvailable, not
    // this copy.
    playerData = {listPlayerCharacters, numPlayerCharacterAvailable};
    enemyData = {listEnemyCharacters, numEnemyCharacterAvailable};
    gameUI->UpdateNumPlayerCharacterAvailable(numPlayerCharacterAvailable);
    gameUI->UpdateNumEnemyCharacterAvailable(numEnemyCharacterAvailable);
}

void MusicBattleGameController::OnLoop()
{
    if (gameState == BattleState::GAME_OVER)
        return;
    const int loop = battleMusicLoopController->loopIndex;
    if (loop % 2)
        StartPreparePhase();
    else
        StartAttackPhase();
    // After the phase has started, so that singers placed by AutoPlaceDeckCharacters are animated
    // in this loop as well.
    EachSlot([loop](BattleCharacterSlot& slot) {
        if (slot.character)
            slot.character->PlayAnimationLoop(loop);
    });
}

} // namespace rvx
