/*
 * Answers questions about the network and sound, and works on described types. The network and
 * sound queries first look for a value set by a test or script, and ask the system or the mixer
 * only if there is none. The commands that set these values are registered while the static
 * variables are initialized. The remaining functions walk through the engine's descriptions, over
 * fields to copy and over entries to parse.
 */
#include "game/core/AppUtils.h"

#include "engine/app/Drive.h"
#include "engine/audio/SceneSound.h"
#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"

#include <ifaddrs.h>
#include <memory>
#include <net/if.h>
#include <sys/socket.h>

namespace rvx {

using namespace engine;

// Empty means that the real network is checked. True and false replace the check.
static std::optional<bool> pretendedNetwork;
static const bool hasNetworkCommand = Drive::AddCommand("network", [](const Drive::Words& words) -> Outcome {
    if (words.size() != 1 || (words[0] != "on" && words[0] != "off"))
        return Error{"write it as: network on, or network off"};
    AppUtils::PretendNetwork(words[0] == "on");
    return Done{};
});

void AppUtils::PretendNetwork(std::optional<bool> isThere) { pretendedNetwork = isThere; }

bool AppUtils::IsInternetReachable()
{
    if (pretendedNetwork)
        return *pretendedNetwork;
    ifaddrs* list = nullptr;
    if (::getifaddrs(&list) != 0)
        return false;
    // Frees the list on each way out of the function, including the return inside the loop.
    std::unique_ptr<ifaddrs, void (*)(ifaddrs*)> owner(list, ::freeifaddrs);
    for (const ifaddrs* entry = list; entry; entry = entry->ifa_next) {
        // The mask includes the loopback flag but the expected value doesn't, so an interface must
        // be up and running and must not be loopback.
        bool isUp = (entry->ifa_flags & (IFF_UP | IFF_RUNNING | IFF_LOOPBACK)) == (IFF_UP | IFF_RUNNING);
        // The system may list an interface without an address, so the pointer is checked before it
        // is read.
        int family = entry->ifa_addr ? entry->ifa_addr->sa_family : AF_UNSPEC;
        if (isUp && (family == AF_INET || family == AF_INET6))
            return true;
    }
    return false;
}

/// Set by the script command `output bluetooth`, `speaker` or `none`, because scripts run without a sound card.
static std::string outputInScript;
// No word clears the setting, so after the first valid command the mixer isn't asked again. With
// "speaker", both HasBluetoothSound and LacksSound return false.
static const bool hasDriveCommand = Drive::AddCommand("output", [](const Drive::Words& words) -> Outcome {
    if (words.size() != 1 || (words[0] != "bluetooth" && words[0] != "speaker" && words[0] != "none"))
        return Error{"write it as: output bluetooth, output speaker, or output none"};
    outputInScript = words[0];
    return Done{};
});

bool AppUtils::HasBluetoothSound()
{
    return outputInScript.empty() ? SceneSound::Get().mixer.Output().isWireless : outputInScript == "bluetooth";
}

bool AppUtils::LacksSound()
{
    return outputInScript.empty() ? SceneSound::Get().mixer.LacksDevice() : outputInScript == "none";
}

// Both pointers must point to objects of exactly the described type, since fields are located from
// them without a check. Static fields, fields that aren't stored and those whose type has no
// assign function keep their value in the target.
void AppUtils::CopyPublicFields(const ClassInfo& type, const void* source, void* target)
{
    for (const Field& field : type.fields)
        if (field.use == FieldUse::Stored && !field.isStatic && field.type->assign)
            field.type->assign(field.In(target), field.In(source));
}

static std::optional<int64_t> ParseOne(const EnumInfo& type, std::string_view text)
{
    // Numbers are tried first and aren't compared with the entries, so a number that no entry has
    // is accepted too.
    if (std::optional<int> number = ParseInt(text))
        return *number;
    for (const EnumInfo::Entry& entry : type.entries)
        if (EqualsIgnoreCase(entry.name, text))
            return entry.value;
    return {};
}

// Combines the parts with a bitwise or: "1, 4" gives 5, and "1, 2, 3" gives 3. A single unknown
// part makes the whole result empty, so ParseEnum then returns its default.
std::optional<int64_t> AppUtils::ParseEnumValue(const EnumInfo& type, std::string_view text)
{
    int64_t all = 0;
    for (const std::string& part : Split(text, ",")) {
        std::optional<int64_t> value = ParseOne(type, Trim(part));
        if (!value)
            return {};
        all |= *value;
    }
    return all;
}

} // namespace rvx
