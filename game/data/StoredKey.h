/// The key of a stored setting, composed on the stack: `StoredKey("unlock_song_", mode, "_", songId)`.
/// Thousands of keys can be made in one frame, so only very long ones use the heap.
#pragma once

#include "engine/base/Dates.h"
#include "game/data/GameMode.h"

#include <charconv>
#include <string>
#include <string_view>

namespace rvx {

class StoredKey {
public:
    template<class... Parts> explicit StoredKey(const Parts&... parts) { (Append(parts), ...); }
    StoredKey(const StoredKey&) = delete;

    operator std::string_view() const
    {
        return longer.empty() ? std::string_view(room, length) : std::string_view(longer);
    }

private:
    void Append(std::string_view part)
    {
        if (longer.empty() && length + part.size() <= sizeof room) {
            part.copy(room + length, part.size());
            length += part.size();
        } else {
            if (longer.empty())
                longer.assign(room, length);
            longer += part;
        }
    }
    void Append(GameMode mode) { Append(NameOf(mode)); }
    void Append(Difficulty difficulty) { Append(NameOf(difficulty)); }
    void Append(int number)
    {
        char digits[12];
        Append(std::string_view(digits, std::to_chars(digits, digits + sizeof digits, number).ptr));
    }

    size_t length = 0;
    std::string longer;
    char room[160];
};

/// Returns the text as a part of a key, for example for a URL: removes all characters except ASCII letters, digits, "_"
/// and ".".
std::string SanitizeKey(std::string_view text);

/// Returns the stored setting, or the fallback if there is none or if it has another type.
int StoredInt(std::string_view key, int fallback = 0);
/// Limits a stored counter to a range in which counters can be added without overflow, because a damaged file may
/// contain any number.
int ClampCounter(int stored);
std::string StoredText(std::string_view key, std::string_view fallback = "");
engine::DateTime StoredDate(std::string_view key); ///< the smallest date if there is none or if it can't be parsed
void Store(std::string_view key, int value);
void Store(std::string_view key, std::string_view value);
/// Stores the value and saves the settings.
void StoreAndSave(std::string_view key, int value);
void StoreAndSave(std::string_view key, std::string_view value);

} // namespace rvx
