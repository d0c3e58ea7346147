/// One choice of several, from a list that opens on a tap.
#pragma once

#include "engine/object/Event.h"
#include "engine/ui/Button.h"

namespace engine {

struct DropdownOption {
    void Describe(Describer&);
    std::string text;
    SpriteRef picture;
};

class Dropdown : public Control, public IPointerClick {
public:
    void Describe(Describer&);

    Ref<Object> choice; ///< shows the chosen option: its label and its image, on itself or below
    Ref<Object> list;   ///< hidden while it is closed
    Ref<Button> item;   ///< inside the list; copied for each option
    Event<int> changed; ///< by a finger or by code, never for the same value

    const std::vector<DropdownOption>& Options() const { return options; }
    void SetOptions(std::vector<DropdownOption> newOptions);

    int Value() const { return value; }
    /// Outside the options it is the nearest one.
    void SetValue(int index);

    void Open();
    void Close();
    bool IsOpen() const { return bool(curtain); }

    void OnCreated() override;
    void OnDisabled() override { Close(); }
    void OnPointerClick(const PointerEvent&) override;

private:
    int Allowed(int index) const;
    void ShowValue();

    std::vector<DropdownOption> options;
    int value = 0;
    Ref<Object> curtain; ///< takes all touches beside the open list
    std::vector<Ref<Object>> items;
};

} // namespace engine
