/// Small values that outlive the program, by key: the player's progress, options, caches of answers.
/// Reading costs a look-up in memory and no allocation. Main thread only.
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

    /// Takes the values of this file in place of all others. What is damaged in it is missing, the rest is there.
    void Open(std::string path);
    /// Where the file lies that was damaged when it was opened. "": it was fine.
    const std::string& DamagedFile() const { return damagedFile; }

    bool Has(std::string_view key) const { return KindOf(key) != Kind::None; }
    Kind KindOf(std::string_view key) const;
    std::vector<std::string> Keys() const; ///< sorted

    /// A value of another kind counts as missing: nothing is converted.
    int GetInt(std::string_view key, int fallback = 0) const;
    float GetFloat(std::string_view key, float fallback = 0) const;
    std::string GetText(std::string_view key, std::string_view fallback = "") const;
    /// The text itself, without a copy, until this key is written again; "" when missing.
    std::string_view ViewText(std::string_view key) const;

    void SetInt(std::string_view key, int value);
    void SetFloat(std::string_view key, float value);
    void SetText(std::string_view key, std::string_view value);
    void Erase(std::string_view key);
    void EraseAll();
    void AddMissing(const Settings& others); ///< what is here stays as it is

    /// On success all values are on the disk. Killing the program at any moment leaves the last ones saved.
    bool Save();
    /// Within its life saves don't wait for the disk, but for one at its end. Killing the program keeps them all the
    /// same. For steps that save one after the other in one frame.
    class Together {
    public:
        explicit Together(Settings& settings) : settings(settings) { ++settings.together; }
        ~Together();
        Together(const Together&) = delete;

    private:
        Settings& settings;
    };
    /// Writes this value alone, without waiting for the disk: for those that change many times a second. Killing the
    /// program keeps it, too; only a power cut may cost the last seconds.
    bool SaveValue(std::string_view key);
    /// Each frame, with real seconds: what nobody saved goes to the disk in the background within five seconds.
    void Tick(double seconds);
    bool IsDirty() const { return dirty; }

    /// The content of the file, and its reader. Returns how many lines were damaged.
    std::string Write() const;
    size_t Read(std::string_view file);

private:
    struct Value {
        Kind kind = Kind::None;
        int whole = 0;
        float real = 0;
        std::string text;
        bool isNew = false; ///< neither saved nor added to the file
    };
    struct KeyHash {
        using is_transparent = void;
        size_t operator()(std::string_view key) const { return std::hash<std::string_view>()(key); }
    };
    class Target;

    const Value* Find(std::string_view key, Kind kind) const;
    static void AppendLine(std::string& file, std::string_view key, const Value& value);
    Value& Change(std::string_view key, Kind kind);
    bool AddNewOnes();
    bool ReadLine(std::string_view line);

    std::unordered_map<std::string, Value, KeyHash, std::equal_to<>> values;
    std::shared_ptr<Target> target;
    std::string damagedFile;
    Job<Done> background;
    double age = 0; ///< seconds since the first change that is not saved
    bool dirty = false;
    bool hasErased = false; ///< since the last save: only a whole file can tell that
    int together = 0;
    bool isSaveOwed = false; ///< by the last `Together`
};

/// The program's own settings, read at the first use.
Settings& StoredSettings();
/// After SetFolders: forgets them and reads those of the new folder.
void ReopenStoredSettings();

} // namespace engine
