/// Pictures of screens for the eye, in the build folder, and a check that the log has nothing to complain of meanwhile.
#pragma once

#include "engine/view/Display.h"

#include <memory>
#include <string>

namespace test {

/// How a screen is looked at.
struct Look {
    int width, height;
    const char* language;
};

/// What screens must look well in.
inline constexpr Look Looks[] = {{540, 960, "en"}, {411, 959, "vi"}, {720, 960, "ru"}, {960, 540, "ja"}};

class PictureBook {
public:
    PictureBook(std::string subject, const Look& look);
    ~PictureBook();

    /// Shows the next frame and keeps it.
    void Take(const std::string& name);

private:
    std::string prefix, complaints;
    std::unique_ptr<engine::Display> display;
};

} // namespace test
