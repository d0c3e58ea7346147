/// Lets the player choose one of several options. A tap opens the list of options.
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

    Ref<Object> choice; ///< shows the chosen option, with a label and an image on it or below it
    Ref<Object> list;   ///< hidden while the dropdown is closed
    Ref<Button> item;   ///< a row inside the list, which is copied for each option
    Event<int> changed; ///< called when the player or code sets another value

    const std::vector<DropdownOption>& Options() const { return options; }
    void SetOptions(std::vector<DropdownOption> newOptions);

    int Value() const { return value; }
    /// Limits the index to the existing options.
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
    Ref<Object> curtain; ///< takes all touches beside the open list, and then closes it
    std::vector<Ref<Object>> items;
};

} // namespace engine
