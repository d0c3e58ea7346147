/*
 * Lets players colour the notes of a theme with sliders or typed numbers and saves each change at
 * once. Colours are stored by theme, note and slot, so OpenCustomNoteColorDetail has to set the
 * theme and slot before anything else is used. Selecting a note or slot loads its colour into the
 * widgets and `values`. TakeSlider and TakeText compare their input with `values` and pass real
 * changes to Apply, which colours the icon and saves.
 */
#include "game/menus/collections/ColorPicker.h"

#include "engine/base/Numbers.h"
#include "engine/object/Describe.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/play/notes/BoxBase.h"
#include "game/ui/Palette.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(ColorPicker)
{
    FIELDS(rSlider, gSlider, bSlider, rValueText, gValueText, bValueText, container, listNotesIcon, listNotesSelected)
    FIELDS(imgSlot1, imgSlot2, imgSlot3, imgSlot4)
    RUNTIME(selectedNoteIndex, selectedSlot, themeId)
    CALLABLE(OnSelectNote, OnSelectSlot, CloseCustomNoteColorDetail)
    CALLABLE(OnColorRChangedSlider, OnColorGChangedSlider, OnColorBChangedSlider)
    CALLABLE(OnColorRChangedInputField, OnColorGChangedInputField, OnColorBChangedInputField)
}

ColorPicker::Channel ColorPicker::ChannelOf(int index) const
{
    const Channel channels[] = {{rSlider, rValueText}, {gSlider, gValueText}, {bSlider, bValueText}};
    return channels[index];
}

Color ColorPicker::ColorOf(const std::string& themeId, int note)
{
    return PlayerDataPrefs::GetNoteColor(themeId + "_" + std::to_string(note), -1);
}

void ColorPicker::OpenCustomNoteColorDetail(Ref<NoteThemeData> theme, std::string id)
{
    themeId = std::move(id);
    // Must be read before OnSelectNote, which loads the colour from this slot.
    selectedSlot = PlayerDataPrefs::GetNoteColorSlot(themeId);
    container->SetActive(true);
    const BoxBase::SpriteList& sprites = theme->shortNote->Get<BoxBase>()->iconSpriteList;
    // The theme may have more or fewer sprites than there are icons.
    for (size_t i = 0; i < std::min(listNotesIcon.size(), sprites.size()); ++i)
        listNotesIcon[i]->sprite = sprites[i];
    OnSelectNote(selectedNoteIndex);
    OnSelectSlot(selectedSlot);
}

void ColorPicker::OnSelectNote(int index)
{
    selectedNoteIndex = index;
    // `listNotesSelected` needs at least as many entries as `listNotesIcon`.
    for (size_t i = 0; i < listNotesIcon.size(); ++i)
        listNotesSelected[i]->SetActive(int(i) == index);
    SetDefaultColor(PlayerDataPrefs::GetNoteColor(ColorKey(index), selectedSlot));
}

void ColorPicker::OnSelectSlot(int slot)
{
    selectedSlot = slot;
    // Slots count from 0, so `imgSlot1` stands for slot 0.
    int button = 0;
    for (const Ref<Image>& image : {imgSlot1, imgSlot2, imgSlot3, imgSlot4})
        image->color = button++ == slot ? Palette::Mint : Palette::Cream;
    PlayerDataPrefs::SetNoteColorSlot(themeId, slot);
    SetDefaultColor(PlayerDataPrefs::GetNoteColor(ColorKey(selectedNoteIndex), slot));
    // Each slot has its own colour for every note, so all icons change, not just the selected one.
    for (size_t i = 0; i < listNotesIcon.size(); ++i)
        listNotesIcon[i]->color = PlayerDataPrefs::GetNoteColor(ColorKey(int(i)), slot);
}

void ColorPicker::SetDefaultColor(Color color)
{
    const float parts[] = {color.r, color.g, color.b};
    for (int i = 0; i < 3; ++i) {
        // Set before the widgets, so that a change they report is recognised as already known. A
        // part of 0.5 becomes 127, since the fraction is cut off.
        values[i] = int(parts[i] * 255);
        ChannelOf(i).slider->ShowValue(parts[i]);
        ChannelOf(i).field->SetText(std::to_string(values[i]));
    }
}

void ColorPicker::TakeSlider(int channel)
{
    const int value = int(ChannelOf(channel).slider->Value() * 255);
    // Movements too small to change the number aren't saved: 0.5 and 0.501 both give 127.
    if (value == values[channel])
        return;
    values[channel] = value;
    ChannelOf(channel).field->SetText(std::to_string(value));
    Apply({rSlider->Value(), gSlider->Value(), bSlider->Value(), 1});
}

void ColorPicker::TakeText(int channel)
{
    const auto [slider, field] = ChannelOf(channel);
    if (field->Text().empty())
        field->SetText("0");
    const std::optional<int> typed = ParseInt(field->Text());
    // Text that isn't a number leaves the colour as it was.
    if (!typed)
        return;
    // Typing 300 gives 255: the field is corrected and the slider moves to 1.
    const int value = std::clamp(*typed, 0, 255);
    if (field->Text() != std::to_string(value))
        field->SetText(std::to_string(value));
    if (value == values[channel])
        return;
    values[channel] = value;
    slider->ShowValue(float(value) / 255);
    Apply({float(values[0]) / 255, float(values[1]) / 255, float(values[2]) / 255, 1});
}

void ColorPicker::Apply(Color color)
{
    listNotesIcon[size_t(selectedNoteIndex)]->color = color;
    PlayerDataPrefs::SetNoteColor(ColorKey(selectedNoteIndex), color, selectedSlot);
}

} // namespace rvx
