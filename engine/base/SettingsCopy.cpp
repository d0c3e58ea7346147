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

void CopySettings(const Settings& settings)
{
    if (settings.DamagedFile().empty()) {
        if (!settings.Keys().empty())
            Report(WriteFile(CopyFile(), settings.Write()));
    } else if (!FileExists(OfferedFile()) && FileExists(CopyFile())) {
        Report(MoveFile(CopyFile(), OfferedFile()));
    }
}

void CopySettingsAnew()
{
    Report(DeleteFile(OfferedFile()));
    Report(WriteFile(CopyFile(), StoredSettings().Write()));
}

bool IsSettingsCopyOffered() { return FileExists(OfferedFile()); }

void AnswerSettingsCopy(bool isWanted)
{
    if (isWanted) {
        const Result<std::string> file = ReadFile(OfferedFile());
        Settings before;
        if (file)
            before.Read(*file);
        else
            LogError("the copy of the settings: {}", file.Message());
        StoredSettings().AddMissing(before);
        if (!StoredSettings().Save())
            return; // it is offered again
    }
    Report(DeleteFile(OfferedFile()));
}

} // namespace engine
