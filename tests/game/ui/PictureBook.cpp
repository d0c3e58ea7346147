/*
 * Shows a screen in one size and language on an offscreen display and saves chosen frames as PNG
 * files. The language is a global setting, which the constructor changes and the destructor sets
 * back to English.
 */
#include "tests/game/ui/PictureBook.h"

#include "engine/base/BuildFolders.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"
#include "tests/engine/object/Probe.h"

#include <algorithm>
#include <fmt/format.h>

namespace test {

using namespace engine;

static void Speak(std::string_view language)
{
    // For a code that isn't in the list, the index is one past the last language.
    const std::vector<std::string>& codes = rvx::GameConfig::LANGUAGES_CODE;
    rvx::SettingController::CurrentLanguage = int(std::ranges::find(codes, language) - codes.begin());
}

PictureBook::PictureBook(std::string subject, const Look& look)
    : prefix(fmt::format("{}/{}-{}-{}-", BuildFolder(), subject, look.width, look.language))
{
    display = std::move(*Display::Open({.width = look.width, .height = look.height, .offscreen = true}));
    // Frames that run between two pictures aren't drawn.
    display->draws = false;
    Speak(look.language);
}

PictureBook::~PictureBook()
{
    Speak("en");
    EXPECT_EQ(complaints.Take(), "") << "these warnings and errors were logged";
}

Bitmap PictureBook::Take(const std::string& name)
{
    display->draws = true;
    Frames();
    display->draws = false;
    Bitmap picture = display->ReadScreen();
    EXPECT_TRUE(picture.WritePng(prefix + name + ".png"));
    return picture;
}

} // namespace test
