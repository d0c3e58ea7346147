/*
 * Gives callers that compose their own keys typed access to the engine's settings, with fallbacks
 * for missing values. Store only changes the setting, while StoreAndSave also calls Save.
 */
#include "game/data/StoredKey.h"

#include "engine/base/Settings.h"

#include <algorithm>

namespace rvx {

using engine::StoredSettings;

std::string SanitizeKey(std::string_view text)
{
    std::string key(text);
    std::erase_if(key, [](char c) {
        // Setting bit 32 turns capitals into small letters: 'A' is 65 and becomes 97, which is
        // 'a'. Bytes outside ASCII match no range and are dropped.
        bool isKept = (c >= '0' && c <= '9') || ((c | 32) >= 'a' && (c | 32) <= 'z') || c == '_' || c == '.';
        return !isKept;
    });
    return key;
}

int StoredInt(std::string_view key, int fallback) { return StoredSettings().GetInt(key, fallback); }
int ClampCounter(int stored)
{
    // Two counters at this limit add up to 2,000,000,000, which still fits in a 32-bit int; three
    // would not.
    constexpr int Most = 1'000'000'000;
    return std::clamp(stored, -Most, Most);
}
std::string StoredText(std::string_view key, std::string_view fallback)
{
    return StoredSettings().GetText(key, fallback);
}
engine::DateTime StoredDate(std::string_view key)
{
    return engine::DateTime::Parse(StoredSettings().ViewText(key)).value_or(engine::DateTime());
}

void Store(std::string_view key, int value) { StoredSettings().SetInt(key, value); }
void Store(std::string_view key, std::string_view value) { StoredSettings().SetText(key, value); }
void StoreAndSave(std::string_view key, int value)
{
    Store(key, value);
    StoredSettings().Save();
}

void StoreAndSave(std::string_view key, std::string_view value)
{
    Store(key, value);
    StoredSettings().Save();
}

} // namespace rvx
