/// Stores what is unlocked in hard mode. Only the value 1 counts as unlocked.
#pragma once

#include "game/data/NonVolatineStorage.h"

namespace rvx {

class GameModeStorage : public NonVolatineStorage {
public:
    bool IsHardModeUnlocked(std::string_view key) const;
    void SetHardModeUnlocked(std::string_view key, bool unlocked);
};

} // namespace rvx
