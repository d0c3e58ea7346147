#include "engine/base/SettingsCopy.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace engine {

static std::string CopyFile() { return GetFolders().settings + "/settings.txt.copy"; }
static std::string OfferedFile() { return GetFolders().settings + "/settings.txt.offered"; }

static void Report(const Outcome& outcome)
{
    if (!outcome)
        LogError("the copy of the settings: {}", outcome.Message());
}

static Settings ReadCopy(const std::string& path)
{
    Settings copy;
    if (!FileExists(path))
        return copy;
    if (const Result<std::string> file = ReadFile(path))
        copy.Read(*file);
    else
        LogError("the copy of the settings: {}", file.Message());
    return copy;
}

/// Adds the values that are only in the copy to those that are already offered. `left` are the settings that were not
/// lost.
static void SetAside(const Settings& left)
{
    Settings missing = ReadCopy(OfferedFile()), copy = ReadCopy(CopyFile());
    for (const std::string& key : left.Keys())
        copy.Erase(key);
    missing.AddMissing(copy);
    if (!missing.Keys().empty())
        Report(WriteFile(OfferedFile(), missing.Write()));
}

void CopySettings(const Settings& settings)
{
    if (settings.DamagedFile().empty() && !settings.Keys().empty())
        Report(WriteFile(CopyFile(), settings.Write()));
    else
        SetAside(settings);
}

/// Makes the copy first. Otherwise, if the program was killed in between, the deleted values would look like lost ones.
void CopySettingsAnew()
{
    Report(WriteFile(CopyFile(), StoredSettings().Write()));
    StoredSettings().Save();
}

bool IsSettingsCopyOffered() { return FileExists(OfferedFile()); }

void TakeSettingsCopy(const std::function<void(Settings& copy)>& choose)
{
    Settings copy = ReadCopy(OfferedFile());
    if (copy.Keys().empty())
        return; // the file may be unreadable only for the moment, so it stays
    choose(copy);
    for (const std::string& key : copy.Keys())
        StoredSettings().Erase(key);
    StoredSettings().AddMissing(copy);
    if (StoredSettings().Save()) // otherwise the values are offered again
        RefuseSettingsCopy();
}

void RefuseSettingsCopy() { Report(DeleteFile(OfferedFile())); }

} // namespace engine
