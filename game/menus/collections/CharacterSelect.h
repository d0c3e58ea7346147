/// A list in which players choose: who sings, how a play looks. It shows what is selected alive, sells it, and puts it
/// in use. Each kind derives from it and says what there is; its screen is menu/looks/List.
///
/// Everything works on `selected`, a copy of what was tapped: its cell may be out of sight by then.
#pragma once

#include "engine/object/Event.h"
#include "engine/object/Routine.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "game/ads/AdReward.h"
#include "game/menus/collections/CharacterSelectCell.h"
#include "game/menus/collections/CharacterVoiceButton.h"
#include "game/ui/OwnedCall.h"
#include "game/ui/controls/Tabs.h"

namespace rvx {

class CharacterSelect : public engine::Component, public engine::ListSource {
public:
    using ObjectRef = engine::Ref<engine::Object>;
    using Items = std::vector<SelectionItem>;

    // The lists, as their stored choices begin
    static constexpr std::string_view CHARACTER_SELECT_ID_BF = "", CHARACTER_SELECT_ID_GF = "GF-",
                                      CHARACTER_SELECT_ID_OP = "OP-", CHARACTER_SELECT_ID_NOTE = "NOTE-",
                                      CHARACTER_SELECT_ID_COUNT_DOWN_START_GAME = "countdown-",
                                      CHARACTER_SELECT_ID_COMBO_TEXT = "combotext-",
                                      CHARACTER_SELECT_ID_HEALTH_BAR = "healthbar-",
                                      CHARACTER_SELECT_ID_TOUCH_EFFECT = "toucheffect-";

    void Describe(engine::Describer&);

    std::string selectId;
    std::vector<std::string> listSpriteDefault; ///< always unlocked; the first is in use until another is chosen
    bool isResetPosition = true;                ///< previews stand in the middle, not where their template says
    float customScale = 1;                      ///< of previews

    ObjectRef tCharacterShow; ///< holds the preview
    ObjectRef gCharacterAvatar;
    engine::Ref<engine::Image> imgCharacterAvatar; ///< what can't be shown alive
    ObjectRef gButtonUse, gButtonUnlockAds, gButtonUnlockCoin;
    engine::Ref<engine::Label> unlockAdsText; ///< FREE or EVENT
    ObjectRef unlockAdsIcon;                  ///< of the advertisement
    engine::Ref<CharacterVoiceButton> gButtonVoice;
    engine::Ref<engine::Label> tCoinNumber, tName, tDescription, guideText;
    engine::Ref<engine::List> scroller;
    engine::Ref<CharacterSelectCell> cellView; ///< the template of a row
    engine::Ref<engine::InputField> searchInputField;
    engine::Ref<TabHeader> tabCharacter;
    engine::Ref<engine::Button> nextButton; ///< only for those who open the list with a next step
    engine::Event<> onCharacterChange, onUnlockCharacter;

    SelectionItem selected;
    ObjectRef previewObject;

    void Open();
    void Open(OwnedCall next);
    void Close();

    void OnCellClick(SelectionItem item);
    void UpdateStateCell(CharacterSelectCell& cell);
    virtual void OnSearchValueChanged();

    void OnPreviewUse();
    void OnUnlockWithCoin();
    void OnPreviewUnlockWithAds();
    virtual void Reset(); ///< back to the default

    std::string InUseId() const { return InUseId(selectId); }
    std::string InUseId(const std::string& list) const;
    bool IsUnlocked(std::string_view id) const;
    bool IsToWin() const { return !selected.canUnlockByAds && !IsUnlocked(selected.characterModel); } ///< in events

    int GetNumberOfCells(engine::List& list) override;
    float GetCellViewSize(engine::List& list, int row) override;
    engine::Ref<engine::CellView> GetCellView(engine::List& list, int row, int cell) override;

    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override;

protected:
    virtual Items MakeItems() { return {}; }
    virtual std::string_view GuideText() const { return ""; } ///< for the selected one, in English

    // Previews: Previews.cpp

    virtual engine::Routine LoadPreviewRoutine(SelectionItem item);
    virtual void SetupPreview(ObjectRef preview, SelectionItem item);
    virtual void OnReselectCell() {} ///< the one that is shown was tapped
    void ShowAvatar(const SelectionItem& item);
    void ClearPreview();
    static void AddBeatTicker(engine::Object& dancer);

    /// Gets what is needed, stores the choice and hands it to the next play.
    virtual engine::Routine UseCellRoutine(SelectionItem item);
    void StoreInUse(const std::string& id, const std::string& list);
    /// For a download that goes on without the list. Whoever has chosen anew meanwhile keeps that.
    std::function<void()> UseAfterLeaving(const std::string& id, const std::string& list);
    virtual void OnUnlocked(const SelectionItem&) {}
    void Select(SelectionItem item);

    Items items;                    ///< all there are
    bool isFilled = false;          ///< they are there
    ObjectRef loadedPreview;        ///< the template of what is shown
    std::function<void()> whenLeft; ///< while somebody waits for what he wants to use

private:
    void InitializeSelection();
    void Refill();
    const SelectionItem* TakeWanted();
    const SelectionItem* FindItem(std::string_view model) const;
    engine::Routine SelectCellRoutine(SelectionItem item);
    engine::Routine ShowPreviewRoutine(SelectionItem item);
    void UseCell(SelectionItem item);
    void ShowTexts();
    void ShowState();
    void JumpToSelected();

    void Unlock(const SelectionItem& item);
    void OpenEvent(const std::string& eventId);
    void ApplyInUseObjectToCache(const std::string& id, const std::string& list);

    std::vector<size_t> shown; ///< places in `items`, as far as the search finds them
    OwnedCall onNext;
    engine::RoutineRef selectRoutine, useRoutine;
    double selectedAt = 0; ///< on the clock of touches
    bool isInitialized = false;
    AdReward ad;
};

} // namespace rvx
