/*
 * Builds the lists of looks from resource collections and decides how a selected item is shown. A
 * concrete list supplies its collection through GetCollection, while the base class makes the
 * items and chooses between a still picture and a live preview. The note list adds colours to
 * this: it closes the picker before a preview is loaded, and once the preview is set up it tints
 * the notes and opens the picker. Closing the picker brings the preview back in the colours now
 * stored.
 */
#include "game/menus/collections/CosmeticLists.h"

#include "engine/object/Describe.h"

namespace rvx {

using namespace engine;

DESCRIBE(BaseObjectListController)
{
    BASES(CharacterSelect)
    FIELDS(isShowAvatarWhenLocked)
}
DESCRIBE(TouchEffectListController) { BASES(BaseObjectListController) }
DESCRIBE(ComboTextListController) { BASES(BaseObjectListController) }
DESCRIBE(ComboTextEachTurnListController) { BASES(BaseObjectListController) }
DESCRIBE(CountDownStartGameListController) { BASES(BaseObjectListController) }
DESCRIBE(HealthBarListController) { BASES(BaseObjectListController) }

DESCRIBE(ListNoteSelect)
{
    BASES(BaseObjectListController)
    FIELDS(colorPicker)
    CALLABLE(OpenColorPicker, CloseColorPicker)
}

CharacterSelect::Items BaseObjectListController::MakeItems()
{
    // Stays empty without a collection. Null entries are skipped, so an item's index can be lower
    // than its index in the collection.
    Items found;
    if (const IResourceCollection* collection = GetCollection())
        for (size_t i = 0; i < collection->Count(); ++i)
            if (collection->Item(i))
                found.emplace_back(collection->Item(i));
    return found;
}

std::string_view BaseObjectListController::GuideText() const
{
    return IsOnlyWonInEvent() ? "This item is received from event only!" : "";
}

Routine BaseObjectListController::LoadPreviewRoutine(SelectionItem item)
{
    // This is a plain function and not a coroutine, so the picture of a locked item is already
    // shown when the call returns.
    if (!isShowAvatarWhenLocked || IsUnlocked(item.characterModel))
        return CharacterSelect::LoadPreviewRoutine(std::move(item));
    ShowAvatar(item);
    return {};
}

// Note themes

std::string_view ListNoteSelect::GuideText() const
{
    return IsOnlyWonInEvent() ? "This note theme is received from event only!" : "";
}

Routine ListNoteSelect::LoadPreviewRoutine(SelectionItem item)
{
    // Must be cleared before loading: a locked theme never reaches SetupPreview, and
    // OpenColorPicker would then use the theme of the item selected before.
    previewNoteTheme = nullptr;
    colorPicker->CloseCustomNoteColorDetail();
    return BaseObjectListController::LoadPreviewRoutine(std::move(item));
}

void ListNoteSelect::SetupPreview(ObjectRef preview, SelectionItem item)
{
    // The base call sets previewObject, which TintPreview reads, so it has to come first.
    BaseObjectListController::SetupPreview(preview, std::move(item));
    previewNoteTheme = preview->Get<NoteThemeData>();
    TintPreview();
    OpenColorPicker();
}

/// Shows the preview's notes in the colours that the play will use. The notes are in the order of the lanes.
void ListNoteSelect::TintPreview()
{
    if (!previewObject || selected.characterModel == PlayerSettingStorage::DefaultNoteId)
        return;
    // The first renderer found takes the colour of note 0, the next that of note 1, and so on.
    int lane = 0;
    for (const Ref<SpriteRenderer>& note : previewObject->AllInChildren<SpriteRenderer>())
        note->color = ColorPicker::ColorOf(selected.characterModel, lane++);
}

void ListNoteSelect::OpenColorPicker()
{
    // OnReselectCell also leads here, so the conditions are checked at this point and not by the
    // callers.
    if (!previewNoteTheme || selected.characterModel == PlayerSettingStorage::DefaultNoteId ||
        !IsUnlocked(selected.characterModel))
        return;
    tCharacterShow->SetActive(false);
    colorPicker->OpenCustomNoteColorDetail(previewNoteTheme, selected.characterModel);
}

void ListNoteSelect::CloseColorPicker()
{
    colorPicker->CloseCustomNoteColorDetail();
    tCharacterShow->SetActive(true);
    TintPreview();
}

void ListNoteSelect::OnDisabled()
{
    colorPicker->CloseCustomNoteColorDetail();
    BaseObjectListController::OnDisabled();
}

} // namespace rvx
