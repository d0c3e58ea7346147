/// Reacts when a press begins, not when it ends, so that players can tap along with music. While the element is active,
/// the keys press it too.
///
///     Tap  size=[600 300]
///         +TouchArea
///         +PressArea  keys=[Space D F J K]  pressed=[SettingMusicDelayController.HandleTouchInput]
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "engine/object/Object.h"
#include "engine/ui/Pointer.h"

#include <string>
#include <vector>

namespace rvx {

class PressArea : public engine::Component, public engine::IPointerDown {
public:
    void Describe(engine::Describer&);

    std::vector<std::string> keys;
    engine::Ref<engine::Object> keyName; ///< names one of the keys, if the player doesn't use fingers
    engine::Event<> pressed;

    void OnPointerDown(const engine::PointerEvent&) override { pressed(); }
    void OnLateFrame() override;
    void OnDisabled() override;
};

} // namespace rvx
