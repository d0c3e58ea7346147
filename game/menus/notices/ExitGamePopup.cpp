/*
 * Connects both buttons at creation: Yes asks the current application, if there is one, to quit,
 * and No only hides the question.
 */
#include "game/menus/notices/ExitGamePopup.h"

#include "engine/app/Application.h"
#include "engine/object/Describe.h"

namespace rvx {

using namespace engine;

DESCRIBE(ExitGamePopup)
{
    FIELDS(btnYes, btnNo, gShow)
    CALLABLE(Show, Hide)
}

void ExitGamePopup::OnCreated()
{
    btnYes->click.Add(this, [] {
        if (Application* program = Application::Current())
            program->Quit();
    });
    btnNo->click.Add(this, [this] { Hide(); });
}

} // namespace rvx
