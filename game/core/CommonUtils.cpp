/*
 * Compares numbers, writes short texts, derives cache paths and changes the scene tree. The
 * functions keep no state between calls, but UrlToCachePath also creates folders on the disk. It
 * leaves the work to CachePath, which returns an error with its reason, and turns that into a log
 * entry and an empty text.
 */
#include "game/core/CommonUtils.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Uri.h"
#include "engine/object/Describe.h"
#include "engine/ui/Button.h"
#include "game/data/ByDifficulty.h"
#include "game/data/DebugLog.h"

#include <filesystem>
#include <fmt/core.h>
#include <stdexcept>

namespace rvx {

using namespace engine;

DESCRIBE_ENUM(CompareMode, EQUALS, LESS_THAN, MORE_THAN)

template<class T> static bool CompareNumbers(CompareMode mode, T value, T target)
{
    switch (mode) {
    case CompareMode::MORE_THAN:
        return value > target;
    case CompareMode::LESS_THAN:
        return value < target;
    default:
        return value == target;
    }
}

bool CommonUtils::Compare(CompareMode mode, int value, int target) { return CompareNumbers(mode, value, target); }
// EQUALS compares floats exactly, without a tolerance, so a calculated value may miss its target
// by a rounding error.
bool CommonUtils::Compare(CompareMode mode, float value, float target) { return CompareNumbers(mode, value, target); }

std::string CommonUtils::OperatorSymbol(CompareMode mode, std::string_view color)
{
    std::string_view symbol = mode == CompareMode::LESS_THAN ? "<" : mode == CompareMode::MORE_THAN ? ">" : "=";
    return color.empty() ? std::string(symbol) : fmt::format("<color={}>{}</color>", color, symbol);
}

std::string CommonUtils::OrdinalText(int number)
{
    // Must come before the lookup, because 0 would give the index -1.
    if (number <= 0)
        throw std::invalid_argument(fmt::format("number {} is invalid order", number));
    constexpr const char* endings[] = {"st", "nd", "rd", "th"};
    // Numbers from 4 on share the last ending: 2 has the index 1 and gives "2nd", while 21 is
    // limited to 4, has the index 3 and gives "21th".
    return std::to_string(number) + endings[std::min(number, 4) - 1];
}

std::string CommonUtils::DateText(DateTime date) { return date.Write(DateForm::General); }

std::string_view CommonUtils::DifficultyText(Difficulty difficulty)
{
    return ByDifficulty(difficulty, "-easy", "", "-hard", "-hell");
}

static std::string Without(std::string text, std::string_view signs)
{
    std::erase_if(text, [&](char c) { return signs.find(c) != std::string_view::npos; });
    return text;
}

// Builds the path from the host and path of the URL, so URLs that differ only in their query share
// one cached file. The host keeps its dots, but the path loses them: "/img/a(1).png" becomes
// "/img/a1png". Changing these rules changes the names, and files that are already cached would no
// longer be found.
static Result<std::string> CachePath(const std::string& url, const std::string& folder)
{
    std::optional<Uri> address = Uri::Parse(url);
    if (!address)
        return Error{"no absolute address"};
    constexpr std::string_view signs = "@$%^*&'()<>#. \t\r\n\f\v";
    const std::string& root = GetFolders().persistent;
    std::string base = root + "/" + folder;
    // The folder's name may contain an id that came from a server.
    std::string path = fmt::format("{}/{}/{}", base, Without(address->host, Without(std::string(signs), ".")),
                                   Without(address->path, signs));
    // Checks the folder against the root and then the path against the folder. Both checks come
    // before CreateFolder, so a rejected path leaves nothing on the disk.
    if (!IsInside(root, base) || !IsInside(base, path))
        return Error{"the path leads out of its folder"};

    std::string parent = std::filesystem::path(path).parent_path();
    if (!FolderExists(parent)) {
        DebugLog::Log("Creat folder for file " + path);
        if (Outcome made = CreateFolder(parent); !made)
            return Error{made.Message()};
    }
    return path;
}

std::string CommonUtils::UrlToCachePath(const std::string& url, const std::string& folder)
{
    // An empty URL returns early, so it isn't logged as an error.
    if (url.empty())
        return "";
    Result<std::string> path = CachePath(url, folder);
    if (path)
        return *path;
    LogError("{} - {}", path.Message(), url);
    return "";
}

void CommonUtils::SetParentUnitScale(Ref<Object> child, Ref<Object> parent)
{
    // The parent is set first, so that the scale of 1 replaces whatever local scale the child has
    // after the move.
    child->SetParent(parent);
    child->transform.SetLocalScale({1, 1, 1});
}

void CommonUtils::DestroyChildren(Ref<Object> object)
{
    // Destroy takes effect at the end of the frame, so the children keep their positions during
    // the loop. Removing them at once would shift the rest and make the index skip some.
    for (size_t i = 0; i < object->ChildCount(); i++)
        if (Ref<Object> child = object->Child(i))
            Destroy(child);
}

void CommonUtils::ClearClickListeners(Ref<Button> button)
{
    button->click.EnableCalls(false);
    button->click.RemoveAll();
}

} // namespace rvx
