/// The screen of the loop music. The player puts singers on the places of a stage, and each singer adds a layer of
/// music that fits all others. See docs/loops.md.
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "game/levels/SceneController.h"
#include "game/modes/loops/LoopCharacterIcon.h"
#include "game/modes/loops/LoopCharacterIconDragAndDrop.h"
#include "game/modes/loops/LoopCharacterSlot.h"
#include "game/modes/loops/LoopGameTopBarMenuUI.h"
#include "game/modes/loops/LoopMusicController.h"
#include "game/stage/PlayUnderWay.h"

namespace rvx {

enum class MusicLoopGameState { PREPARING, PLAYING };

class MusicLoopGameController : public SceneController, public IOtherPlay {
public:
    using SlotRef = engine::Ref<LoopCharacterSlot>;
    using IconRef = engine::Ref<LoopCharacterIcon>;

    void Describe(engine::Describer&);

    static inline engine::Ref<MusicLoopGameController> instance;

    MusicLoopGameState gameState = MusicLoopGameState::PREPARING;
    bool isUseCustomGameUI = false; ///< the stage has its own interface and adjusts its cameras: no top bar is added
    bool isHorror = false;          ///< the light is out: dark singers, slower loops
    engine::Ref<engine::Camera> mainCamera, mapCamera;
    engine::Ref<LoopMusicController> loopMusicController;
    std::vector<IconRef> loopCharacterIcons; ///< all icons except those below the object "IconsAds"
    std::vector<SlotRef> loopCharacterSlots; ///< from left to right
    engine::Event<> onHorror, onNormal, onRestart;
    engine::Event<> onCharacterChangeEvent, onCharacterAddEvent, onRemoveCharacterEvent;
    SlotRef selectedSlot;
    engine::Ref<LoopCharacterIconDragAndDrop> currentLoopCharacterIconDragAndDrop;
    engine::Ref<engine::Object> loopCharacterIconParentLandscape;
    engine::Ref<engine::Canvas> portraitCanvas, landscapeCanvas;
    engine::Ref<engine::ScrollView> listIconScrollRect;
    engine::Ref<engine::Button> buttonRotate;
    SongRef currentSong;
    engine::Ref<LoopGameTopBarMenuUI> topBarMenuUI;
    int addedCharacterCount = 0; ///< layers added since the last advertisement
    std::string loadingSceneName;

    // State
    bool IsPlaying() const { return gameState == MusicLoopGameState::PLAYING; }
    bool IsUnderWay() const override; ///< true during a recording or its replay, which must not be interrupted
    bool TakesTouches() const;        ///< false during setup, pauses and replays, and while an icon is dragged
    void PauseGame();
    void ResumeGame();

    // Places
    int IndexOfSlot(SlotRef slot) const;
    int IndexOfIcon(IconRef icon) const;
    SlotRef GetEmptySlot() const;
    SlotRef GetSelectedSlot() const;
    void SelectSlot(SlotRef slot);
    void SelectNextSlot();
    void UnSelectAll();
    void OnSelectSlot(SlotRef slot) { selectedSlot = slot; }
    int GetNumCharacterOnSlot() const;
    SlotRef GetLoopCharacterSlotByPosition(const engine::Object& element) const;
    void HighlightCharacterSlot(SlotRef slot);
    void UnHighlightAllCharacterSlot();
    void UpdateLoopCharacterLayer();

    // The singers on the stage
    void OnAddCharacter(engine::Ref<LoopCharacter> character, SlotRef slot);
    void OnRemoveCharacter(engine::Ref<LoopCharacter> character, SlotRef slot);
    void OnCharacterChange(bool added);
    /// Puts a singer back on its place after an icon that only changes the light has replaced it.
    void BringBack(IconRef icon, SlotRef slot);
    void OnTapCharacter(engine::Ref<LoopCharacter> character);
    void DisableAllIconClick() { SetIconsInteractable(false); }
    void EnableAllIconClick() { SetIconsInteractable(true); }
    void UnSelectAllIcons();
    /// Returns the actions that would build the current stage from an empty one.
    LoopActions GetLineUp() const;

    // Buttons
    void OnButtonMuteClick();
    void OnButtonSoloClick();
    void OnButtonRemoveClick();
    void OnClickButtonRestart();
    void OnClickButtonBack();
    void OnClickButtonRotateScreen();
    void SetCharacterSoloState(SlotRef slot, bool solo);

    // Light and dark
    void OnHorror() { ApplyVariant(true); }
    void OnNormal() { ApplyVariant(false); }
    void SwapCharacter() { ApplyVariant(!isHorror); }
    void OnRestartAll();
    void OnLoop();

    virtual void Init();
    virtual void SetupLandscapeUI();
    virtual void SetupIconDragAndDrop();
    virtual void FitCameras();

    void OnCreated() override;
    void OnStarted() override;
    void OnEnabled() override;
    void OnFrame() override;

protected:
    // Setting up
    void CollectIcons();
    void PrepareTwins();
    void SetupGameUI();
    void AddTopBar();
    engine::Routine InitSlots();
    void RestoreLineUp();

private:
    bool IsPreviewing() const;
    engine::Ref<engine::Canvas> UsedCanvas() const { return isWide ? landscapeCanvas : portraitCanvas; }
    void SetIconsInteractable(bool interactable);
    void ApplySolo(SlotRef reference);
    void ApplyVariant(bool horror);
    void CountLayer(SlotRef slot);
    void NumberSlots();
    void AskForAd() const;
    void FollowWindow();
    void HandOver();
    engine::Routine RotateRoutine();
    void ReplayCorCorFinish();
    void KeepStageAboveIcons();

    bool isWide = false; ///< set up for a wide window
    bool isApplyingVariant = false;
    bool isSetUp = false, areSlotsReady = false;
    /// Sizes and height of the cameras on the screen for which the scene was designed.
    float designSize = 0, designMapSize = 0, designMapY = 0;
};

} // namespace rvx
