/*
 * Connects setting objects, which hold only a key, a fallback and a save mode, with the engine's
 * stored settings. Reads and writes go through the overloads of ReadAs and WriteAs, chosen by the
 * value's type. Flags also enter themselves in a list when they are constructed, and Find searches
 * it.
 */
#include "game/data/StoredValue.h"

#include "engine/base/Settings.h"

#include <algorithm>
#include <vector>

namespace rvx {

using engine::StoredSettings;

// Flags are stored as the integers 0 and 1. A stored number below 1 reads as off.
static bool ReadAs(std::string_view key, bool fallback) { return StoredSettings().GetInt(key, fallback) > 0; }
static int ReadAs(std::string_view key, int fallback) { return StoredSettings().GetInt(key, fallback); }
static float ReadAs(std::string_view key, float fallback) { return StoredSettings().GetFloat(key, fallback); }

static void WriteAs(std::string_view key, bool value) { StoredSettings().SetInt(key, value); }
static void WriteAs(std::string_view key, int value) { StoredSettings().SetInt(key, value); }
static void WriteAs(std::string_view key, float value) { StoredSettings().SetFloat(key, value); }

// A fallback function takes precedence over the fixed fallback and is called on each read, even if
// a value is stored.
template<class T> T StoredValue<T>::Read() const { return ReadAs(key, findFallback ? findFallback() : fallback); }

template<class T> void StoredValue<T>::Write(T value) const
{
    WriteAs(key, value);
    if (saved == Saved::AtOnce)
        StoredSettings().Save();
}

static std::vector<const StoredFlag*>& AllFlags()
{
    // Created at the first call, because flags in other files register themselves while static
    // objects are being initialized, in an order that isn't fixed between files.
    static std::vector<const StoredFlag*> all;
    return all;
}

StoredFlag::StoredFlag(std::string_view key, bool isOnAtFirst, Saved saved) : StoredValue(key, isOnAtFirst, saved)
{
    // The list keeps the bare address and nothing removes it, so a flag has to live as long as the
    // program.
    AllFlags().push_back(this);
}

const StoredFlag* StoredFlag::Find(std::string_view key)
{
    const auto found = std::ranges::find(AllFlags(), key, &StoredFlag::key);
    return found == AllFlags().end() ? nullptr : *found;
}

std::string StoredTextValue::Read() const
{
    return StoredSettings().GetText(key, findFallback ? findFallback() : std::string());
}
void StoredTextValue::operator=(std::string_view value) const { StoredSettings().SetText(key, value); }

// The bodies of Read and Write are visible only here, so another T needs its own line to link.
template class StoredValue<bool>;
template class StoredValue<int>;
template class StoredValue<float>;

} // namespace rvx
