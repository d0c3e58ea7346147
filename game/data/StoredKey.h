/// The key of a stored setting, put together on the stack: `StoredKey("unlock_song_", mode, "_", songId)`.
/// Thousands are made in a frame, so only very long ones need the heap.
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

/// For keys made of addresses: only letters, digits, "_" and "." stay.
std::string SanitizeKey(std::string_view text);

/// The stored setting, or the fallback when there is none or one of another kind.
int StoredInt(std::string_view key, int fallback = 0);
/// What a stored counter says, within bounds in which counters can be added up: a damaged file may say anything.
int CountOf(int stored);
std::string StoredText(std::string_view key, std::string_view fallback = "");
engine::DateTime StoredDate(std::string_view key); ///< the smallest date when there is none that can be read
void Store(std::string_view key, int value);
void Store(std::string_view key, std::string_view value);
/// On the disk when it returns.
void StoreAndSave(std::string_view key, int value);
void StoreAndSave(std::string_view key, std::string_view value);

} // namespace rvx
