/*
 * Provides the installation's id, the model, the language and the memory figures. The id is read
 * from the settings folder or made anew, once per run; the other values come from a variable, the
 * environment and the system. Failures are logged or give a default.
 */
#include "engine/app/Device.h"

#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "engine/base/Log.h"

#include <cstdlib>
#include <fstream>

namespace engine {

static std::string ReadOrMakeId()
{
    std::string path = GetFolders().settings + "/device-id";
    if (FileExists(path)) {
        Result<std::string> stored = ReadFile(path);
        // A UUID has 36 characters as text. A file of another length counts as damaged and is
        // overwritten.
        if (stored && stored->size() == 36)
            return *stored;
        LogError("the device gets a new id: {}", stored ? "the file with the old one is damaged" : stored.Message());
    }
    std::string id = NewUuid();
    if (Outcome written = WriteFile(path, id); !written)
        LogError("the device's id changes with the next start: {}", written.Message());
    return id;
}

const std::string& Device::Id()
{
    // Kept for the whole run, so the id stays the same even if it couldn't be written.
    static const std::string id = ReadOrMakeId();
    return id;
}

static std::string& CurrentModel()
{
    static std::string model = "desktop";
    return model;
}
const std::string& Device::Model() { return CurrentModel(); }
void Device::SetModel(std::string model) { CurrentModel() = std::move(model); }

std::string Device::Language()
{
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(name);
        if (!value || !*value)
            continue;
        // "de_DE.UTF-8" becomes "de". "C" and "POSIX" name no language.
        std::string_view locale = value;
        // The first variable that isn't empty decides, so LC_ALL=C gives "en" whatever LANG says.
        size_t letters = locale.find_first_of("_.@");
        return std::string(letters == 2 || locale.size() == 2 ? locale.substr(0, 2) : "en");
    }
    return "en";
}

Device::Memory Device::ReadMemory()
{
    Memory memory;
    std::ifstream figures("/proc/meminfo"); // lines like "MemTotal:  16312456 kB"
    std::string name, unit;
    // getline takes the rest of the line with its unit. Without the file, both figures stay 0.
    for (int64_t amount; figures >> name >> amount && std::getline(figures, unit);) {
        if (name == "MemTotal:")
            memory.total = amount * 1024;
        else if (name == "MemAvailable:")
            memory.available = amount * 1024;
    }
    return memory;
}

} // namespace engine
