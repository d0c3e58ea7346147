#include "engine/base/Settings.h"

#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "engine/base/Log.h"
#include "engine/base/SavedSettings.h"
#include "engine/base/SettingsCopy.h"

#include <algorithm>
#include <atomic>
#include <charconv>
#include <fmt/format.h>
#include <iterator>
#include <mutex>
#include <utility>

namespace engine {

namespace {

constexpr double SecondsUntilSaved = 4;
std::atomic<bool> canSave = true; ///< the result of the last save, which may run on any thread

/// Escapes line breaks and tabs, because they separate the lines of the file and the keys from the values.
void AppendEscaped(std::string& out, std::string_view text)
{
    for (char c : text) {
        if (c == '\\' || c == '\n' || c == '\t')
            out += '\\';
        out += c == '\n' ? 'n' : c == '\t' ? 't' : c;
    }
}

std::string Unescaped(std::string_view text)
{
    std::string out;
    out.reserve(text.size());
    for (size_t i = 0; i < text.size(); i++) {
        char c = text[i];
        if (c == '\\' && i + 1 < text.size()) {
            c = text[++i];
            c = c == 'n' ? '\n' : c == 't' ? '\t' : c;
        }
        out += c;
    }
    return out;
}

template<class T> bool ReadNumber(std::string_view text, T& value)
{
    auto [end, error] = std::from_chars(text.begin(), text.end(), value);
    return error == std::errc() && end == text.end();
}

// Each line begins with the checksum of its rest: 8 digits and a blank.
constexpr size_t Head = 9;

void AppendChecked(std::string& file, std::string_view line)
{
    fmt::format_to(std::back_inserter(file), "{:08x} {}\n", Checksum(line), line);
}

bool IsWhole(std::string_view line)
{
    uint32_t sum = 0;
    return line.size() >= Head + 3 &&
           std::from_chars(line.data(), line.data() + Head - 1, sum, 16).ptr == line.data() + Head - 1 &&
           Checksum(line.substr(Head)) == sum;
}

/// Marks the first line, which has the number of all lines. Without it, a file that has lost its last lines would look
/// intact.
constexpr std::string_view CountMark = "n \t";

/// Returns the number of lines if this line has it, else 0.
size_t CountIn(std::string_view line)
{
    size_t count = 0;
    const bool isCount = line.size() > Head && line.substr(Head).starts_with(CountMark) && IsWhole(line);
    return isCount && ReadNumber(line.substr(Head + CountMark.size()), count) ? count : 0;
}

} // namespace

/// The settings file. The main thread and a worker may write it at the same time; an older state never replaces a newer
/// one.
class Settings::Target {
public:
    explicit Target(std::string path) : path(std::move(path)) {}

    const std::string path;

    uint64_t NextNumber() { return ++given; }

    Outcome Write(std::string content, uint64_t number)
    {
        std::lock_guard guard(lock);
        if (number < written)
            return Done{};
        std::erase_if(added, [number](const AddedLine& line) { return line.number < number; });
        for (const AddedLine& line : added)
            content += line.text;
        auto result = WriteFile(path, content);
        canSave = bool(result);
        if (result)
            written = number;
        return result;
    }

    /// Adds lines to the file, where the last line of a key counts. Begins with a line break, because a power cut may
    /// have left half a line at the end.
    Outcome Append(std::string line)
    {
        std::lock_guard guard(lock);
        Outcome result = AppendFile(path, "\n" + line);
        if (written < given) // a write that is prepared but not done doesn't have the line yet
            added.push_back({given, std::move(line)});
        return result;
    }

private:
    struct AddedLine {
        uint64_t number; ///< number of the last state that was prepared before this line
        std::string text;
    };

    std::mutex lock;
    std::atomic<uint64_t> given = 0;
    uint64_t written = 0;
    std::vector<AddedLine> added;
};

bool CanSaveSettings() { return canSave; }

void Settings::Open(std::string path)
{
    values.clear();
    background = {};
    damagedFile.clear();
    dirty = false;
    canSave = true;
    target = std::make_shared<Target>(std::move(path));
    if (!FileExists(target->path))
        return;
    auto file = ReadFile(target->path);
    size_t damaged = file ? Read(*file) : 1;
    if (damaged == 0)
        return;
    // Copies the damaged file, because the next save replaces it. Copies of earlier damage stay.
    damagedFile = target->path + ".damaged";
    for (int number = 2; FileExists(damagedFile); ++number)
        damagedFile = fmt::format("{}.damaged{}", target->path, number);
    auto copied = file ? WriteFile(damagedFile, *file) : MoveFile(target->path, damagedFile);
    LogError("settings: {}; the old file is {}", file ? fmt::format("{} damaged values", damaged) : file.Message(),
             copied ? damagedFile : "lost: " + copied.Message());
}

const Settings::Value* Settings::Find(std::string_view key, Kind kind) const
{
    auto found = values.find(key);
    return found != values.end() && found->second.kind == kind ? &found->second : nullptr;
}

Settings::Kind Settings::KindOf(std::string_view key) const
{
    auto found = values.find(key);
    return found == values.end() ? Kind::None : found->second.kind;
}

std::vector<std::string> Settings::Keys() const
{
    std::vector<std::string> keys;
    keys.reserve(values.size());
    for (const auto& [key, value] : values)
        keys.push_back(key);
    std::ranges::sort(keys);
    return keys;
}

int Settings::GetInt(std::string_view key, int fallback) const
{
    const Value* value = Find(key, Kind::Int);
    return value ? value->whole : fallback;
}

float Settings::GetFloat(std::string_view key, float fallback) const
{
    const Value* value = Find(key, Kind::Float);
    return value ? value->real : fallback;
}

std::string Settings::GetText(std::string_view key, std::string_view fallback) const
{
    const Value* value = Find(key, Kind::Text);
    return value ? value->text : std::string(fallback);
}

std::string_view Settings::ViewText(std::string_view key) const
{
    const Value* value = Find(key, Kind::Text);
    return value ? std::string_view(value->text) : std::string_view();
}

Settings::Value& Settings::Change(std::string_view key, Kind kind)
{
    dirty = true;
    auto found = values.find(key);
    Value& value = found != values.end() ? found->second : values[std::string(key)];
    value.kind = kind;
    if (kind != Kind::Text)
        value.text.clear();
    return value;
}

void Settings::SetInt(std::string_view key, int value) { Change(key, Kind::Int).whole = value; }
void Settings::SetFloat(std::string_view key, float value) { Change(key, Kind::Float).real = value; }
void Settings::SetText(std::string_view key, std::string_view value) { Change(key, Kind::Text).text = value; }

void Settings::Erase(std::string_view key)
{
    if (auto found = values.find(key); found != values.end()) {
        values.erase(found);
        dirty = true;
    }
}

void Settings::EraseAll()
{
    dirty = dirty || !values.empty();
    values.clear();
}

void Settings::AddMissing(const Settings& others)
{
    for (const auto& [key, value] : others.values)
        dirty |= values.try_emplace(key, value).second;
}

bool Settings::Save()
{
    if (!target || (!dirty && !background))
        return target != nullptr;
    if (together > 0)
        return isSaveOwed = true;
    auto result = target->Write(Write(), target->NextNumber());
    if (!result)
        LogError("settings are not saved: {}", result.Message());
    dirty = !result;
    age = 0;
    background = {};
    return bool(result);
}

Settings::Together::~Together()
{
    if (--settings.together == 0 && std::exchange(settings.isSaveOwed, false))
        settings.Save();
}

bool Settings::SaveValue(std::string_view key)
{
    const auto found = values.find(key);
    if (!target || found == values.end())
        return false;
    std::string line;
    AppendLine(line, key, found->second);
    return target->Append(std::move(line)) || Save();
}

void Settings::Tick(double seconds)
{
    if (background.Done()) {
        if (!background.Get()) {
            LogError("settings are not saved: {}", background.Get().Message());
            dirty = true;
        }
        background = {};
    }
    age = dirty ? age + seconds : 0;
    if (age < SecondsUntilSaved || background || !target)
        return;
    // In the background, because the disk may need longer than a frame.
    background = RunInBackground(
        [target = target, content = Write(), number = target->NextNumber()] { return target->Write(content, number); });
    dirty = false;
    age = 0;
}

/// Appends a value as one line: a letter for its kind, the key, the value.
void Settings::AppendLine(std::string& file, std::string_view key, const Value& value)
{
    std::string line = value.kind == Kind::Int ? "i " : value.kind == Kind::Float ? "f " : "t ";
    AppendEscaped(line, key);
    line += '\t';
    if (value.kind == Kind::Int)
        fmt::format_to(std::back_inserter(line), "{}", value.whole);
    else if (value.kind == Kind::Float)
        fmt::format_to(std::back_inserter(line), "{}", value.real);
    else
        AppendEscaped(line, value.text);
    AppendChecked(file, line);
}

std::string Settings::Write() const
{
    std::string file;
    AppendChecked(file, fmt::format("{}{}", CountMark, values.size() + 1));
    for (const auto& [key, value] : values)
        AppendLine(file, key, value);
    return file;
}

size_t Settings::Read(std::string_view file)
{
    size_t damaged = 0, lines = 0, written = 0; // `written` stays 0 if an earlier version has written the file
    while (!file.empty()) {
        const size_t end = std::min(file.find('\n'), file.size());
        const std::string_view line = file.substr(0, end);
        lines += end > 0;
        if (const size_t count = CountIn(line))
            written = count;
        else
            damaged += end > 0 && !ReadLine(line);
        file.remove_prefix(std::min(end + 1, file.size()));
    }
    return damaged + std::max(written, lines) - lines;
}

bool Settings::ReadLine(std::string_view line)
{
    if (!IsWhole(line))
        return false;
    char kind = line[Head];
    line.remove_prefix(Head + 2);
    size_t tab = line.find('\t');
    if (tab == line.npos)
        return false;
    std::string_view content = line.substr(tab + 1);
    Value value;
    if (kind == 'i' && ReadNumber(content, value.whole))
        value.kind = Kind::Int;
    else if (kind == 'f' && ReadNumber(content, value.real))
        value.kind = Kind::Float;
    else if (kind == 't')
        value = {.kind = Kind::Text, .text = Unescaped(content)};
    else
        return false;
    values[Unescaped(line.substr(0, tab))] = std::move(value);
    return true;
}

static Settings& OwnSettings(bool readsAgain)
{
    static Settings settings;
    static bool isRead = false;
    if (!std::exchange(isRead, true) || readsAgain) {
        settings.Open(GetFolders().settings + "/settings.txt");
        CopySettings(settings);
    }
    return settings;
}

Settings& StoredSettings() { return OwnSettings(false); }
void ReopenStoredSettings() { OwnSettings(true); }

} // namespace engine
