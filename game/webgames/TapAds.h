/// Pages tell when they are touched. After so many times comes an advertisement.
#pragma once

namespace rvx {

void CountTap(int& tapCount);

} // namespace rvx
