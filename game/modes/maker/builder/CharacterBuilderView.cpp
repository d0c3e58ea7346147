/*
 * Edits the definition of a GIF singer as JSON text, previews it, saves it and puts it in use for
 * a role. The parsed definition is kept in `character->characterData`, which the preview and the
 * buttons share. Text enters it through TakeText(), and an id through ShowStored(); both go
 * through Take(), which never puts null there. RefreshCharacter() then has to run for the preview
 * to follow. `roleIndex` selects the stored id, `animationIndex` the animation that plays.
 */
#include "game/modes/maker/builder/CharacterBuilderView.h"

#include "engine/base/Files.h"
#include "engine/object/Describe.h"
#include "engine/object/RecordJson.h"
#include "game/content/characters/CustomCharacters.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/StoredValue.h"
#include "game/ui/dialogs/ToastManager.h"
#include "game/ui/loading/ScreenReady.h"

namespace rvx {

using namespace engine;

DESCRIBE(CharacterBuilderView)
{
    BASES(BPMTick)
    FIELDS(inputFieldId, inputFieldData, statusText, character, sampleData, tFloor, spritesIcon)
    FIELDS(imgIconType, imgIcon, imgIconDie, imgIconFull, imgHealthBarColor)
    FIELDS(labelTemplate, inputFieldTemplate, inlineFieldTemplate, toggleTemplate, transformInputFieldHolder)
    RUNTIME(animationIndex, roleIndex)
    CALLABLE(OnUpdateButtonClick, OnLoadButtonClick, CharacterDataToJson, LoadListCharacterDataIntoTextField)
    CALLABLE(OnSaveButtonClick, OnRemoveButtonClick, UseThisCharacter, OnSwitchCharacterType, OnLeftButtonClick)
    CALLABLE(OnRightButtonClick, ResetCharacter, RefreshCharacter)
}

namespace {

struct Role {
    StoredTextValue inUse;
    const char* word;
};
// The order is that of `roleIndex`: 0 is "bf", 2 is "op". The entries are const but `inUse` is
// still assigned below, so the text itself isn't kept in this table.
constexpr Role roles[] = {{StoredTextValue("InUseCharacter"), "bf"},
                          {StoredTextValue("GF-InUseCharacter"), "gf"},
                          {StoredTextValue("OP-InUseCharacter"), "op"}};
// An index out of range gives the nearest role, for example 5 gives "op", so a longer
// `spritesIcon` can't lead past the table.
const Role& RoleOf(int index) { return roles[std::clamp(index, 0, 2)]; }

void Tell(const std::string& text) { ToastManager::Instance().showToast(text); }

/// Returns false and shows a message if the id can't be used. Ids become file names, and are stored in a list with
/// commas.
bool CheckId(const std::string& id)
{
    // all_of() is true for an empty id, so only IsPlainName() can refuse that. "a,b" fails at the
    // comma. The cast is needed because isalnum() is undefined for negative chars.
    const bool isUsable = IsPlainName(id) && std::ranges::all_of(id, [](char letter) {
                              return std::isalnum(static_cast<unsigned char>(letter)) ||
                                     std::string_view("-_.").find(letter) != std::string_view::npos;
                          });
    if (!isUsable)
        Tell("Please input character id");
    return isUsable;
}

} // namespace

void CharacterBuilderView::OnStarted()
{
    BPMTick::OnStarted();
    ScreenReady();
    Add(&character->GetObject());
    ShowStored();
    if (character->characterData) {
        CharacterDataToJson();
        return RefreshCharacter();
    }
    // The empty id makes OnUpdateButtonClick() fill in the id of the sample.
    inputFieldId->SetText(""); // the singer in use has no GIF animations
    inputFieldData->SetText(sampleData->text);
    OnUpdateButtonClick();
}

/// Updates the icons in each frame, because they are loaded one after the other.
void CharacterBuilderView::OnFrame()
{
    BPMTick::OnFrame();
    imgIcon->SetSprite(character->icon);
    imgIconDie->SetSprite(character->iconDie);
    imgIconFull->SetSprite(character->iconFull);
    imgHealthBarColor->color = character->healthBarColor;
}

/// Shows the singer that is in use for the current role. If it has no definition, the preview keeps the last one.
void CharacterBuilderView::ShowStored()
{
    inputFieldId->SetText(RoleOf(roleIndex).inUse);
    if (!inputFieldId->Text().empty())
        Take(CharacterGifData::LoadById(inputFieldId->Text()));
}

// Ignores null, so a failed load or parse leaves the last definition in place.
void CharacterBuilderView::Take(std::shared_ptr<CharacterGifData> data)
{
    if (data)
        character->characterData = std::move(data);
}

bool CharacterBuilderView::TakeText()
{
    auto data = CharacterGifData::FromJson(inputFieldData->Text());
    // Passes a copy of the pointer, because `data` is still needed for the result.
    Take(data);
    return data != nullptr;
}

// Needs a definition; the callers here have checked for one or just set it.
void CharacterBuilderView::RefreshCharacter()
{
    character->RefreshGif();
    const Vec3 floor = tFloor->transform.LocalPosition();
    // Puts the feet on the floor: with the floor at y = -2 and the foot at -1.5, the singer is
    // placed at -0.5.
    character->GetTransform().SetLocalPosition(floor - character->characterData->FootPosition());
}

void CharacterBuilderView::OnUpdateButtonClick()
{
    if (!TakeText())
        return;
    RefreshCharacter();
    PlayAnimation();
    // An id that was typed in stays, so that it can name a copy when saving.
    if (inputFieldId->Text().empty())
        inputFieldId->SetText(character->characterData->id);
}

void CharacterBuilderView::OnLoadButtonClick()
{
    const auto data = CharacterGifData::LoadById(inputFieldId->Text());
    if (!data)
        return;
    // The definition isn't taken directly. The update parses this text again, so text and preview
    // agree.
    inputFieldData->SetText(ToJson(*data, 4));
    OnUpdateButtonClick();
}

void CharacterBuilderView::CharacterDataToJson()
{
    if (character->characterData)
        inputFieldData->SetText(ToJson(*character->characterData, 4));
}

/// Saves the singer. The id in the input field replaces the one in the text, so that players can save copies.
void CharacterBuilderView::OnSaveButtonClick()
{
    if (!TakeText())
        return;
    if (inputFieldId->Text().empty())
        inputFieldId->SetText(character->characterData->id);
    const std::string id = inputFieldId->Text();
    if (!CheckId(id))
        return;
    character->characterData->id = id;
    // A failed save returns before the id is added to the list of characters.
    if (!character->characterData->Save())
        return Tell(Translated("Failed"));
    RefreshCharacter();
    SelectedCharacterResource::Instance().ResetSelectedCharacter(); // the singer in use may be the one that was saved
    CustomCharacters::AddNewCharacter(id);
    Tell("Character saved: " + id);
}

// Invalid text stops this before anything is deleted, because the cached animations are deleted
// through the parsed definition.
void CharacterBuilderView::OnRemoveButtonClick()
{
    if (!TakeText())
        return;
    character->characterData->DeleteCachedAnimations();
    CustomCharacters::RemoveCharacter(inputFieldId->Text());
    Tell("Character removed: " + inputFieldId->Text());
}

// Uses the definition in the preview. Changes to the text count only after an update or a save.
void CharacterBuilderView::UseThisCharacter()
{
    if (inputFieldId->Text().empty())
        return Tell("Please input character id");
    if (!character->characterData || !CheckId(character->characterData->id))
        return;
    RoleOf(roleIndex).inUse = character->characterData->id;
    SelectedCharacterResource::Instance().ResetSelectedCharacter();
    Tell("Character changed to " + character->characterData->id + " as " + RoleOf(roleIndex).word);
}

void CharacterBuilderView::ResetCharacter()
{
    // Clears all roles, not just the current one. ShowStored() then finds an empty id and loads
    // nothing.
    for (const Role& role : roles)
        role.inUse = "";
}

void CharacterBuilderView::OnSwitchCharacterType()
{
    // With three icons, the index goes 0, 1, 2, 0. Without icons it stays 0.
    if (++roleIndex >= int(spritesIcon.size()))
        roleIndex = 0;
    imgIconType->SetSprite(spritesIcon.empty() ? nullptr : spritesIcon[size_t(roleIndex)]);
    // Holding the old definition keeps it alive, so a new one can't get the same address and seem
    // unchanged.
    const auto before = character->characterData;
    ShowStored();
    if (character->characterData == before)
        return;
    CharacterDataToJson();
    RefreshCharacter();
}

void CharacterBuilderView::Step(int way)
{
    const int count = character->characterData ? int(character->characterData->animations.size()) : 0;
    if (count == 0)
        return;
    animationIndex += way;
    // Wraps at both ends: with 3 animations, -1 becomes 2 and 3 becomes 0. An index left over from
    // a longer definition also becomes 0.
    animationIndex = animationIndex < 0 ? count - 1 : animationIndex >= count ? 0 : animationIndex;
    PlayAnimation();
    statusText->SetText(std::to_string(animationIndex) + "." +
                        character->characterData->animations[size_t(animationIndex)].name);
}

void CharacterBuilderView::PlayAnimation()
{
    // The index may come from an earlier definition with more animations; then nothing is
    // triggered.
    if (size_t(animationIndex) < character->characterData->animations.size())
        character->SetTrigger(character->characterData->animations[size_t(animationIndex)].name);
}

} // namespace rvx
