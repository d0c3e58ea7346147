/// A list in which players choose singers or looks. Shows a live preview of the selected item, sells it and puts it
/// into use. Each kind of list derives from this class and provides its items. The screen is menu/looks/List.
///
/// The code works with `selected`, a copy of the item that was clicked, because the clicked cell may show another item
/// after scrolling.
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

    // The lists: the prefixes of the keys under which their choices are stored
    static constexpr std::string_view CHARACTER_SELECT_ID_BF = "", CHARACTER_SELECT_ID_GF = "GF-",
                                      CHARACTER_SELECT_ID_OP = "OP-", CHARACTER_SELECT_ID_NOTE = "NOTE-",
                                      CHARACTER_SELECT_ID_COUNT_DOWN_START_GAME = "countdown-",
                                      CHARACTER_SELECT_ID_COMBO_TEXT = "combotext-",
                                      CHARACTER_SELECT_ID_HEALTH_BAR = "healthbar-",
                                      CHARACTER_SELECT_ID_TOUCH_EFFECT = "toucheffect-";

    void Describe(engine::Describer&);

    std::string selectId;
    /// Always unlocked; the first one is used until the player chooses another.
    std::vector<std::string> listSpriteDefault;
    bool isResetPosition = true; ///< previews are centred, and the position in their template is ignored
    float customScale = 1;       ///< scale factor of previews

    ObjectRef tCharacterShow; ///< holds the preview
    ObjectRef gCharacterAvatar;
    engine::Ref<engine::Image> imgCharacterAvatar; ///< shows items that have no live preview
    ObjectRef gButtonUse, gButtonUnlockAds, gButtonUnlockCoin;
    engine::Ref<engine::Label> unlockAdsText; ///< FREE or EVENT
    ObjectRef unlockAdsIcon;                  ///< the sign for an advertisement
    engine::Ref<CharacterVoiceButton> gButtonVoice;
    engine::Ref<engine::Label> tCoinNumber, tName, tDescription, guideText;
    engine::Ref<engine::List> scroller;
    engine::Ref<CharacterSelectCell> cellView; ///< the template of a row
    engine::Ref<engine::InputField> searchInputField;
    engine::Ref<TabHeader> tabCharacter;
    engine::Ref<engine::Button> nextButton; ///< only shown if Open was called with a next step
    engine::Event<> onCharacterChange, onUnlockCharacter;

    SelectionItem selected;
    ObjectRef previewObject;

    void Open();
    void Open(OwnedCall next);
    void Close();

    void OnCellClick(SelectionItem item);
    void UpdateStateCell(CharacterSelectCell& cell);
    /// Returns the cell that shows the item, or null if it isn't visible.
    engine::Ref<CharacterSelectCell> VisibleCell(std::string_view model) const;
    virtual void OnSearchValueChanged();

    void OnPreviewUse();
    void OnUnlockWithCoin();
    void OnPreviewUnlockWithAds();
    virtual void Reset(); ///< back to the default

    std::string InUseId() const { return InUseId(selectId); }
    std::string InUseId(const std::string& list) const;
    bool IsUnlocked(std::string_view id) const;
    /// Returns true if the selected item is locked and can only be won in an event.
    bool IsOnlyWonInEvent() const { return !selected.canUnlockByAds && !IsUnlocked(selected.characterModel); }

    int GetNumberOfCells(engine::List& list) override;
    float GetCellViewSize(engine::List& list, int row) override;
    engine::Ref<engine::CellView> GetCellView(engine::List& list, int row, int cell) override;

    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override;

protected:
    virtual Items MakeItems() { return {}; }
    virtual std::string_view GuideText() const { return ""; } ///< a hint for the selected item, in English

    // Previews: Previews.cpp

    virtual engine::Routine LoadPreviewRoutine(SelectionItem item);
    virtual void SetupPreview(ObjectRef preview, SelectionItem item);
    virtual void OnReselectCell() {} ///< called if the item whose preview is shown is clicked again
    void ShowAvatar(const SelectionItem& item);
    void ClearPreview();
    static void AddBeatTicker(engine::Object& dancer);

    /// Downloads the item if necessary, stores it as the player's choice, and keeps it loaded for the next play.
    virtual engine::Routine UseCellRoutine(SelectionItem item);
    void StoreInUse(const std::string& id, const std::string& list);
    /// Returns a function that stores the choice when a download ends after the list was closed. It does nothing if the
    /// player has made another choice in the meantime.
    std::function<void()> UseAfterLeaving(const std::string& id, const std::string& list);
    virtual void OnUnlocked(const SelectionItem&) {}
    void Select(SelectionItem item);

    std::span<const size_t> ItemsOf(int row) const; ///< indexes of the items in a row

    Items items;             ///< all items of the list
    bool isFilled = false;   ///< `items` has been filled
    ObjectRef loadedPreview; ///< the template of the preview
    /// Set while an item is downloaded before it is used. Called if the list is closed during that time: continues the
    /// download without the list.
    std::function<void()> continueDownload;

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

    std::vector<size_t> shown; ///< indexes of the items that match the search
    OwnedCall onNext;
    engine::RoutineRef selectRoutine, useRoutine;
    double selectedAt = 0; ///< real time in seconds
    bool isInitialized = false;
    AdReward ad;
};

} // namespace rvx
