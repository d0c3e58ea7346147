/*
 * Puts a text into the settings or, beyond 1,048,576 bytes, clears its key.
 */
#include "game/data/StoredAnswer.h"

#include "engine/base/Log.h"
#include "engine/base/Settings.h"

namespace rvx {

void StoreAnswer(std::string_view key, std::string_view json)
{
    constexpr size_t MostBytes = 1 << 20;
    if (json.size() <= MostBytes)
        return engine::StoredSettings().SetText(key, json);
    engine::LogWarning("a server's answer of {} bytes is too long to be stored", json.size());
    // If the key were kept, the next visit would read the older answer as the latest.
    engine::StoredSettings().Erase(key);
}

} // namespace rvx
