/// Films made while testing, whose pictures and samples tell their time.
#pragma once

#include <string>

namespace engine::test {

constexpr int FilmRate = 25; ///< pictures a second

/// `container` is "mov" or "matroska". 64 x 64 pixels; picture and sound both count from 0 to 1 in each second.
/// `middle` is what has to be seen, as in "32x16".
std::string MakeFilm(const char* container, int seconds, bool hasSound = true, const char* middle = nullptr);
/// The part of a second that a picture's brightness tells.
double TimeOfPicture(int red);
/// The same for a sample.
constexpr double TimeOfSample(float sample) { return sample / 0.9; }

} // namespace engine::test
