#include "game/webgames/services/BridgePlayerPrefsHandler.h"

#include "engine/base/Numbers.h"
#include "engine/base/Settings.h"
#include "engine/base/Unicode.h"
#include "engine/base/Uri.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/data/OwnKeys.h"

#include <algorithm>
#include <stdexcept>

namespace rvx {

using namespace engine;

namespace {

/// The limit for all values that pages add, in bytes. The settings are read at each start and written as a whole, so
/// pages must not fill them. Large data belongs in files.
constexpr int64_t MostBytes = 4 << 20;

int64_t SizeOf(const Settings& settings, const std::string& key)
{
    return settings.Has(key) ? int64_t(key.size() + settings.ViewText(key).size()) : 0;
}

/// Returns false if the value would exceed the limit for pages. Values that the game itself stores don't count, because
/// they may be large.
bool HasRoomFor(const Settings& settings, const std::string& key, const std::string& text)
{
    const int64_t growth = int64_t(key.size() + text.size()) - SizeOf(settings, key);
    return growth <= 0 || settings.GetInt(BytesOfPagesKey) + growth <= MostBytes;
}

/// Returns false if the settings can't be saved.
bool CountBytesOfPages(Settings& settings, int64_t growth)
{
    if (growth == 0)
        return true; // saves time, because some games store values in every frame
    settings.SetInt(BytesOfPagesKey, int(std::max<int64_t>(0, settings.GetInt(BytesOfPagesKey) + growth)));
    return settings.SaveValue(BytesOfPagesKey);
}

/// Returns nothing if the key is missing or not allowed. The page has then got an error.
std::optional<std::string> TryReadKey(const Json& payload, bool (*isAllowed)(std::string_view),
                                      const BridgeReply& reply)
{
    const std::optional<std::string> key = ReadText(payload["key"]);
    const bool isThere = key && !Trim(*key).empty();
    if (isThere && isAllowed(*key))
        return key;
    reply.onError("INVALID_REQUEST", isThere ? "PlayerPref key belongs to the game." : "PlayerPref key is required.");
    return {};
}

/// Returns "int", "float" or "string": the requested type, or the type of the value if none was requested.
std::string ResolveValueType(const Json& type, const Json& value)
{
    const std::string word = ToLower(Trim(ReadText(type).value_or("")));
    if (word == "int" || word == "float" || word == "string")
        return word;
    if (!value.IsNumber())
        return "string";
    return IsWhole(value) ? "int" : "float";
}

/// Returns 0 if the value isn't a whole number.
int ReadIntToken(const Json& value)
{
    if (IsWhole(value))
        return ReadInt(value).value_or(0); // throws if the number is too large
    return ParseInt(TextForm(value)).value_or(0);
}

float ReadFloatToken(const Json& value)
{
    if (value.IsNumber())
        return value.AsFloat();
    return ParseFloatStrict(Replace(TextForm(value), ",", "")).value_or(0);
}

} // namespace

/// Returns the key under which a page's value is stored.
std::string BridgePlayerPrefsHandler::StoredKeyOf(const std::string& key) const
{
    return IsForPages(key) ? key : std::string(PageValuePrefix) + EscapeUri(gameId) + "/" + key;
}

void BridgePlayerPrefsHandler::SetPlayerPref(const Json& payload, const BridgeReply& reply) const
{
    const std::optional<std::string> key = TryReadKey(payload, MayPagesStore, reply);
    if (!key)
        return;
    if (!payload.Has("value"))
        return reply.onError("INVALID_REQUEST", "PlayerPref write requires value.");
    const Json& value = payload["value"];
    const std::string type = ResolveValueType(payload["type"], value);
    const std::string place = StoredKeyOf(*key);
    Json stored;
    try {
        Settings& settings = StoredSettings();
        if (!HasRoomFor(settings, place, TextForm(value)))
            throw std::runtime_error("The settings are full. Use writeStorageFile for more data.");
        const int64_t before = SizeOf(settings, place);
        if (type == "int")
            settings.SetInt(place, (stored = ReadIntToken(value)).AsInt());
        else if (type == "float")
            settings.SetFloat(place, (stored = ReadFloatToken(value)).AsFloat());
        else if (stored = TextForm(value); MayPagesStore(*key, stored.AsText()))
            settings.SetText(place, stored.AsText());
        else
            throw std::runtime_error("The game can't use such a value.");
        if (!CountBytesOfPages(settings, SizeOf(settings, place) - before) || !settings.SaveValue(place))
            throw std::runtime_error("The settings can't be saved.");
        if (key->ends_with("InUseCharacter"))
            SelectedCharacterResource::Instance().ResetSelectedCharacter(); // otherwise the previous singer would stay
    } catch (const std::runtime_error& error) {
        return reply.onError("PLAYER_PREF_WRITE_FAILED", error.what());
    }
    reply.onSuccess(BridgeRecord({{"key", *key}, {"type", type}, {"value", stored}}));
}

void BridgePlayerPrefsHandler::GetPlayerPref(const Json& payload, const BridgeReply& reply) const
{
    const std::optional<std::string> key = TryReadKey(payload, MayPagesRead, reply);
    if (!key)
        return;
    const Json& fallback = payload["defaultValue"];
    const std::string type = ResolveValueType(payload["type"], fallback);
    const Settings& settings = StoredSettings();
    const std::string own = StoredKeyOf(*key);
    // Earlier versions stored the values of pages among the settings of the game.
    const std::string& place = settings.Has(own) ? own : *key;
    Json value;
    try {
        if (type == "int")
            value = settings.GetInt(place, ReadIntToken(fallback));
        else if (type == "float")
            value = settings.GetFloat(place, ReadFloatToken(fallback));
        else
            value = settings.GetText(place, TextForm(fallback));
    } catch (const std::runtime_error& error) {
        return reply.onError("PLAYER_PREF_READ_FAILED", error.what());
    }
    reply.onSuccess(BridgeRecord({{"key", *key}, {"type", type}, {"hasValue", settings.Has(place)}, {"value", value}}));
}

} // namespace rvx
