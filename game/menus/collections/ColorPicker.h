/// Lets players choose colours for the four notes of a theme. A theme has four sets of colours to choose from. Each
/// change is stored at once.
#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "game/play/field/NoteThemeData.h"

#include <string>
#include <vector>

namespace rvx {

class ColorPicker : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Slider> rSlider, gSlider, bSlider;              ///< 0 to 1
    engine::Ref<engine::InputField> rValueText, gValueText, bValueText; ///< 0 to 255
    engine::Ref<engine::Object> container;
    std::vector<engine::Ref<engine::Image>> listNotesIcon;      ///< one for each lane
    std::vector<engine::Ref<engine::Object>> listNotesSelected; ///< the marks of the selected note, one for each lane
    engine::Ref<engine::Image> imgSlot1, imgSlot2, imgSlot3, imgSlot4;

    int selectedNoteIndex = 0;
    int selectedSlot = -1; ///< -1 until the picker is opened
    std::string themeId;

    void OpenCustomNoteColorDetail(engine::Ref<NoteThemeData> theme, std::string id);
    void CloseCustomNoteColorDetail() { container->SetActive(false); }
    void OnSelectNote(int index);
    void OnSelectSlot(int slot);
    void SetDefaultColor(engine::Color color); ///< shows the colour without storing it

    void OnColorRChangedSlider() { TakeSlider(0); }
    void OnColorGChangedSlider() { TakeSlider(1); }
    void OnColorBChangedSlider() { TakeSlider(2); }
    void OnColorRChangedInputField() { TakeText(0); }
    void OnColorGChangedInputField() { TakeText(1); }
    void OnColorBChangedInputField() { TakeText(2); }

    /// Returns the colour of a note in the selected set of the theme.
    static engine::Color ColorOf(const std::string& themeId, int note);

private:
    struct Channel {
        engine::Ref<engine::Slider> slider;
        engine::Ref<engine::InputField> field;
    };
    Channel ChannelOf(int index) const;
    std::string ColorKey(int note) const { return themeId + "_" + std::to_string(note); }
    void TakeSlider(int channel);
    void TakeText(int channel);
    void Apply(engine::Color color);

    int values[3] = {}; ///< red, green, blue as they are shown
};

} // namespace rvx
