/*
 * Translates key presses into calls on the first character found at the start. In each frame the
 * mode is chosen before the arrows are read, so a mode key and an arrow pressed together already
 * use the new mode. Holding notes has no flag of its own: it is the state in which both flags are
 * false.
 */
#include "game/debug/scenes/TestCharacterController.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "game/sound/BPMTick.h"

namespace rvx {

using namespace engine;

DESCRIBE(TestCharacterController)
{
    FIELDS(animator, specialAnims, specialKeys)
    RUNTIME(character, isSingMode, isMissMode)
}

void TestCharacterController::OnStarted()
{
    character = FindFirst<Character>();
    if (Ref<BPMTick> beat = Get<BPMTick>(); beat && character)
        beat->Add(&character->GetObject());
}

void TestCharacterController::OnFrame()
{
    const Input& input = Input::Get();
    ChooseMode();
    // The position in this list is the lane number: Left is 0, Down 1, Up 2 and Right 3.
    constexpr int arrows[] = {Key::Left, Key::Down, Key::Up, Key::Right};
    for (int lane = 0; lane < 4 && character; ++lane)
        if (input.WentDown(arrows[lane]))
            PressLane(lane);
    // Releases matter just for held notes, since PressLane starts nothing in the other modes that
    // needs an end.
    for (int lane = 0; lane < 4 && character; ++lane)
        if (input.WentUp(arrows[lane]) && !isSingMode && !isMissMode)
            character->SingLongEnd(lane);
    // Keys and animations are paired by index, and surplus entries are ignored: three keys with
    // two names give two pairs.
    for (size_t i = 0; i < std::min(specialKeys.size(), specialAnims.size()); ++i)
        if (input.WentDown(Input::KeyFromName(specialKeys[i])))
            PlaySpecial(specialAnims[i]);
}

void TestCharacterController::ChooseMode()
{
    for (char key : {'0', '1', '2'})
        if (Input::Get().WentDown(key)) {
            // Each mode key sets both flags, so they are never both true from here. If 1 and 2 go
            // down in the same frame, 2 is handled last and wins.
            isSingMode = key == '1';
            isMissMode = key == '2';
        }
}

void TestCharacterController::PressLane(int lane)
{
    if (isSingMode)
        character->Sing(lane);
    else if (isMissMode)
        character->MissNote(lane);
    else
        character->SingLongStart(lane);
}

void TestCharacterController::PlaySpecial(const std::string& name)
{
    if (character)
        character->PlayAnimationByName(name);
    else if (animator)
        animator->Play(name);
}

} // namespace rvx
