/// Small values by key, stored in a file: the player's progress, options, cached answers. All values are kept in
/// memory, so reading one is fast. Main thread only.
#pragma once

#include "engine/base/Workers.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {

class Settings {
public:
    enum class Kind : uint8_t { None, Int, Float, Text };

    Settings() = default;
    explicit Settings(std::string path) { Open(std::move(path)); }

    /// Replaces all values by those of this file. If the file is damaged, reads all values that are intact.
    void Open(std::string path);
    /// Returns the path of the copy that was made because the file was damaged when it was opened, or "" if it was
    /// intact.
    const std::string& DamagedFile() const { return damagedFile; }

    bool Has(std::string_view key) const { return KindOf(key) != Kind::None; }
    Kind KindOf(std::string_view key) const;
    std::vector<std::string> Keys() const; ///< sorted

    /// Return `fallback` if there is no value of this kind. Values are never converted to another kind.
    int GetInt(std::string_view key, int fallback = 0) const;
    float GetFloat(std::string_view key, float fallback = 0) const;
    std::string GetText(std::string_view key, std::string_view fallback = "") const;
    /// Returns the text without copying it, or "" if it is missing. Only valid until the value of this key changes.
    std::string_view ViewText(std::string_view key) const;

    void SetInt(std::string_view key, int value);
    void SetFloat(std::string_view key, float value);
    void SetText(std::string_view key, std::string_view value);
    void Erase(std::string_view key);
    void EraseAll();
    void AddMissing(const Settings& others); ///< existing values stay as they are

    /// Writes all values to the disk and returns true on success. If the program is killed meanwhile, the values of the
    /// last save remain.
    bool Save();
    /// While an object of this class exists, Save writes nothing. The destructor then writes everything at once. So if
    /// the program is killed, either all changes are stored or none. For steps that belong together and end within one
    /// frame, such as paying for a song and going on to the next one.
    class Together {
    public:
        explicit Together(Settings& settings) : settings(settings) { ++settings.together; }
        ~Together();
        Together(const Together&) = delete;

    private:
        Settings& settings;
    };
    /// Saves only this value, without waiting for the disk. For values that change many times a second. The value isn't
    /// lost if the program is killed, but a power cut may lose the last seconds.
    bool SaveValue(std::string_view key);
    /// Saves unsaved changes in the background, at the latest after five seconds. Called in each frame with its real
    /// duration.
    void Tick(double seconds);
    bool IsDirty() const { return dirty; }

    /// Returns all values as the content of a file.
    std::string Write() const;
    /// Adds the values from the content of a file. Returns the number of damaged lines.
    size_t Read(std::string_view file);

private:
    struct Value {
        Kind kind = Kind::None;
        int whole = 0;
        float real = 0;
        std::string text;
    };
    struct KeyHash {
        using is_transparent = void;
        size_t operator()(std::string_view key) const { return std::hash<std::string_view>()(key); }
    };
    class Target;

    const Value* Find(std::string_view key, Kind kind) const;
    static void AppendLine(std::string& file, std::string_view key, const Value& value);
    Value& Change(std::string_view key, Kind kind);
    bool ReadLine(std::string_view line);

    std::unordered_map<std::string, Value, KeyHash, std::equal_to<>> values;
    std::shared_ptr<Target> target;
    std::string damagedFile;
    Job<Done> background;
    double age = 0; ///< seconds since the first unsaved change
    bool dirty = false;
    int together = 0;
    bool isSaveOwed = false; ///< Save was called, and the last `Together` must do it
};

/// Returns the program's settings, which are read at the first call.
Settings& StoredSettings();
/// Reads the settings from the new folder after SetFolders.
void ReopenStoredSettings();

} // namespace engine
