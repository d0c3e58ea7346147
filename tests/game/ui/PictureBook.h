/// Writes pictures of screens to the build folder, to be checked by eye. The test fails if warnings or errors are
/// logged in the meantime.
#pragma once

#include "engine/view/Display.h"
#include "tests/engine/base/TestLog.h"

#include <memory>
#include <string>

namespace test {

/// A window size and a language in which a screen is shown.
struct Look {
    int width, height;
    const char* language;
};

/// Screens must look good in each of these.
inline constexpr Look Looks[] = {{540, 960, "en"}, {411, 959, "vi"}, {720, 960, "ru"}, {960, 540, "ja"}};

class PictureBook {
public:
    PictureBook(std::string subject, const Look& look);
    ~PictureBook();

    /// Draws the next frame, and writes and returns its picture.
    engine::Bitmap Take(const std::string& name);

private:
    LogLines complaints{engine::LogLevel::Warning};
    std::string prefix;
    std::unique_ptr<engine::Display> display;
};

} // namespace test
