/*
 * On Escape, picks the foremost enabled component and clicks its element, unless that is covered
 * or `isForGood`. These two tests follow the choice, so that a button further back isn't pressed
 * instead.
 */
#include "engine/ui/StepBack.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Interface.h"

namespace engine {

DESCRIBE(StepBack) { FIELDS(pressed, isForGood) }

// Registered once, however many components are created.
void StepBack::OnCreated() { static const InFrame inFrame(Phase::Interface, FollowKey, 1); }

void StepBack::FollowKey()
{
    if (!Input::Get().WentDown(Key::Escape) || Interface::Get().HasNewCover())
        return;
    const Ref<InputField> field = InputField::InUse();
    if (field ? !field->IsUntouched() : InputField::TakesKeys())
        return;
    Ref<StepBack> foremost;
    for (const Ref<StepBack>& way : FindAll<StepBack>())
        if (way->IsEnabled() && (!foremost || Interface::LiesBefore(*way, *foremost)))
            foremost = way;
    if (!foremost || foremost->isForGood || Interface::Get().IsCovered(*foremost))
        return;
    Input::Get().HideKeyPress(Key::Escape);
    // Fetched before `pressed` is called, because a listener may destroy the component.
    const Ref<Object> button = &foremost->GetObject();
    foremost->pressed();
    Interface::Click(button);
}

} // namespace engine
