/*
 * Keeps the ids as one stored text, separated by commas. Each change reads the text, edits it and
 * writes it back, so an id must not contain a comma itself.
 */
#include "game/content/characters/CustomCharacters.h"

#include "engine/base/Unicode.h"
#include "game/data/DebugLog.h"
#include "game/data/OwnKeys.h"
#include "game/data/StoredValue.h"

#include <algorithm>

namespace rvx {

static constexpr StoredTextValue made{MadeSingersKey};

std::vector<std::string> CustomCharacters::Ids()
{
    const std::string ids = made;
    // Handled apart so that an empty text gives no ids at all.
    return ids.empty() ? std::vector<std::string>() : engine::Split(ids, ",");
}

void CustomCharacters::AddNewCharacter(const std::string& id)
{
    const std::string before = made;
    DebugLog::Log("AddNewCharacter GifBoyfriends: {} id: {}", before, id);
    const std::vector<std::string> ids = Ids();
    // Adding "c" to "b,a" stores "c,b,a"; adding "a" changes nothing.
    if (std::ranges::find(ids, id) == ids.end())
        made = before.empty() ? id : id + "," + before;
}

void CustomCharacters::RemoveCharacter(const std::string& id)
{
    DebugLog::Log("RemoveCharacter GifBoyfriends: {} id: {}", made.Read(), id);
    std::vector<std::string> ids = Ids();
    const auto found = std::ranges::find(ids, id);
    if (found == ids.end())
        return;
    ids.erase(found);
    std::string left;
    // The address identifies the first entry, which gets no comma: "c,b,a" without "b" becomes
    // "c,a".
    for (const std::string& one : ids)
        left += (&one == &ids.front() ? "" : ",") + one;
    made = left;
}

} // namespace rvx
