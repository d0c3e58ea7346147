/// Makes films for tests. A picture's brightness and a sample's value tell at which time of a second they belong.
#pragma once

#include <string>

namespace engine::test {

constexpr int FilmRate = 25; ///< pictures a second

/// Makes a film of 64 x 64 pixels. In each second, its brightness and its sound's samples rise evenly. `container` is
/// "mov" or "matroska". `middle` is the size of the part that must stay visible, as in "32x16".
std::string MakeFilm(const char* container, int seconds, bool hasSound = true, const char* middle = nullptr);
/// Returns the time within a second (0 to 1) at which a picture with this red value belongs.
double TimeOfPicture(int red);
/// Returns the time within a second at which a sample belongs.
constexpr double TimeOfSample(float sample) { return sample / 0.9; }

} // namespace engine::test
