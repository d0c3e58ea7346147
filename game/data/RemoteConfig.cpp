#include "game/data/RemoteConfig.h"

#include "engine/app/RemoteValues.h"
#include "engine/audio/SceneSound.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "engine/object/World.h"
#include "engine/text/Markup.h"
#include "game/data/ConfigOverrides.h"
#include "game/data/GameConfig.h"
#include "game/data/RemoteKeys.h"
#include "game/data/SettingController.h"

#include <map>
#include <set>

namespace rvx {

using namespace engine;

DESCRIBE(RemoteConfig) { RUNTIME(isLoad) }

namespace {

/// The key of a JSON object that contains the values of many other keys.
constexpr std::string_view MultiConfigKey = "MULTI_CONFIG";
constexpr size_t LongestKey = 12;

/// Returns the service's value and stores it. While the service isn't ready, returns the value that was stored last.
std::string ReadSingle(std::string_view key, std::string_view fallback)
{
    Settings& memory = StoredSettings();
    std::string last = memory.GetText(key, fallback);
    if (!RemoteConfig::IsRemoteConfigsReady())
        return last;
    bool keepsLast = GameConfig::LOAD_LAST_REMOTE_CONFIG_FROM_MEMORY > 0;
    std::string value = RemoteConfig::GetRemoteConfigsValueAsString(key, keepsLast ? last : fallback);
    if (memory.KindOf(key) != Settings::Kind::Text || memory.ViewText(key) != value)
        memory.SetText(key, value);
    return value;
}

/// Returns the parsed JSON of MULTI_CONFIG. Parses it again only if the text has changed.
const Json& Bundle()
{
    static std::string parsedText;
    static Json parsed;
    std::string text = ReadSingle(MultiConfigKey, "");
    if (text != parsedText) {
        Result<Json> json = Json::Parse(text);
        if (!json && text.find('{') != text.npos)
            LogWarning("remote configuration: {} is no JSON: {}", MultiConfigKey, json.Message());
        parsed = json ? std::move(*json) : Json();
        parsedText = std::move(text);
    }
    return parsed;
}

/// Logs this once for each key, because lists read the same keys again and again.
void ReportUnreadable(std::string_view key, std::string_view text, std::string_view wanted)
{
    static std::set<std::string, std::less<>> reported;
    if (reported.emplace(key).second)
        LogWarning("remote configuration: \"{}\" of {} is no {}", text, key, wanted);
}

template<class T, class Read> T GetParsed(std::string_view key, T fallback, std::string_view wanted, Read read)
{
    std::string text = RemoteConfig::GetRemoteString(key);
    if (text.empty())
        return fallback;
    std::optional<T> value = read(text);
    if (!value)
        ReportUnreadable(key, text, wanted);
    return value.value_or(fallback);
}

/// Returns the value that a text had before the first load. It is used as the fallback instead of the current value:
/// each read stores its fallback, so a text that the operators have removed would stay for ever, and the built-in text
/// of a new release would never appear.
const std::string& BuiltIn(const std::string& field)
{
    static std::map<const std::string*, std::string> texts;
    return texts.try_emplace(&field, field).first->second;
}

struct Loader {
    std::string_view key;

    void operator()(int* field) const { *field = RemoteConfig::GetRemoteInt(key, *field); }
    void operator()(float* field) const { *field = RemoteConfig::GetRemoteFloat(key, *field); }
    void operator()(std::string* field) const { *field = RemoteConfig::GetRemoteString(key, BuiltIn(*field)); }
    void operator()(Color* field) const { *field = RemoteConfig::GetRemoteColor(key, *field); }
    void operator()(RemoteKey::Reader read) const
    {
        if (std::string text = RemoteConfig::GetRemoteString(key); !read(text))
            ReportUnreadable(key, text, "valid value");
    }
};

/// Adds the delay of the audio output to the configured delay. Adds nothing on the stepped clock, which has no audio
/// output.
class OutputDelay {
public:
    void TakeOut() { GameConfig::DELAY_TIME_CUSTOM_DEFAULT -= std::exchange(added, 0.0f); }
    void PutIn()
    {
        if (World::Get().IsStepped())
            return;
        added = float(SceneSound::Get().mixer.OutputDelay());
        GameConfig::DELAY_TIME_CUSTOM_DEFAULT += added;
    }

private:
    float added = 0;
};

} // namespace

std::string RemoteConfig::GetRemoteString(std::string_view key, std::string_view fallback)
{
    if (key.size() > LongestKey)
        LogError("ERROR : KEY IS NOT ALLOW THAN 12");
    if (const std::string* value = FindConfigOverride(key))
        return *value;
    std::string value = ReadSingle(key, fallback);
    if (key == MultiConfigKey)
        return value;
    const Json& bundle = Bundle();
    return bundle.Has(key) ? bundle[key].AsText() : value;
}

int RemoteConfig::GetRemoteInt(std::string_view key, int fallback)
{
    return GetParsed(key, fallback, "whole number", ParseInt);
}

float RemoteConfig::GetRemoteFloat(std::string_view key, float fallback)
{
    return GetParsed(key, fallback, "number", [key](const std::string& text) {
        std::optional<float> number = ParseFloat(text);
        if (number)
            LogInfo("{} = {}", key, Text(*number));
        return number;
    });
}

Color RemoteConfig::GetRemoteColor(std::string_view key, Color fallback)
{
    return GetParsed(key, fallback, "colour", ParseColor);
}

bool RemoteConfig::IsRemoteConfigsReady() { return RemoteValues::Get().IsReady(); }

std::string RemoteConfig::GetRemoteConfigsValueAsString(std::string_view key, std::string_view fallback)
{
    return RemoteValues::Get().Value(key).value_or(std::string(fallback));
}

void RemoteConfig::LoadKey(const RemoteKey& entry) { std::visit(Loader{entry.key}, entry.target); }

/// Enables everything that needs the leaderboards if the configuration has their address. Switches in the configuration
/// can still disable it, because they are loaded afterwards.
static void EnableLeaderboards()
{
    if (!RemoteConfig::IsRemoteConfigsReady())
        return;
    const bool hasBoards = !RemoteConfig::GetRemoteConfigsValueAsString("SONGBOARDURL", "").empty();
    GameConfig::IS_CALL_API_REQUEST = GameConfig::IS_ENABLE_SONG_LEADERBOARD = GameConfig::PP_RANKING_ENABLE =
        hasBoards;
}

static void TakeTestersChoices()
{
    if (!SettingController::TakesRemoteSongData)
        GameConfig::ENABLE_TO_LOAD_SONG_DATA = 0;
    if (!SettingController::TakesRemoteCharacters)
        GameConfig::CHARACTER_CLOUD_URL = BuiltIn(GameConfig::CHARACTER_CLOUD_URL);
    if (const std::string url = SettingController::SongDataUrl; !url.empty())
        GameConfig::SONG_DATA_URL = url;
}

void RemoteConfig::LoadNewConfig()
{
    static OutputDelay outputDelay;
    outputDelay.TakeOut();
    EnableLeaderboards();
    for (const RemoteKey& entry : RemoteKeys())
        LoadKey(entry);
    TakeTestersChoices();
    outputDelay.PutIn();
}

void RemoteConfig::OnCreated()
{
    if (ins)
        return Destroy(&GetObject());
    ins = this;
    KeepAcrossScenes(&GetObject());
    LoadNewConfig();
}

void RemoteConfig::OnFrame()
{
    if (isLoad || !IsRemoteConfigsReady())
        return;
    isLoad = true;
    LoadNewConfig();
    onRemoteConfigLoad.Raise();
}

} // namespace rvx
