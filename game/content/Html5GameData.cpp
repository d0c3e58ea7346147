/*
 * Describes a web game's data, finds its downloaded page and decides whether a downloaded page is
 * a game at all. CheckGamePage reads the file, reduces it to its tags with TagsOf and looks for a
 * script and for signs of a sign-in. AsksForSignIn applies the same sign-in test to text that is
 * already in memory.
 */
#include "game/content/Html5GameData.h"

#include "engine/base/Files.h"
#include "engine/base/Unicode.h"
#include "engine/object/Describe.h"
#include "game/content/CachedFilePath.h"

#include <algorithm>

namespace rvx {

DESCRIBE(Html5GameData)
{
    // isNew isn't listed, so it isn't part of the described data.
    FIELDS(isStreamming, useWebShell, loadUrlDirectly, gameId, fileUrl, launchQuery)
    FIELDS(bannerUrl, bannerText, bannerId, createdDate, preferredOrientation)
}

// The file lies in the folder for pages, so DeleteDownloadedPage is the function that removes it,
// not DeleteDownloadedFile.
std::string Html5GameData::LocalFilePath() const { return CachedPagePath(fileUrl); }

bool Html5GameData::IsAvailable() const { return isStreamming || engine::FileExists(LocalFilePath()); }

engine::DateTime Html5GameData::CreatedDate() const
{
    // An empty or unreadable date gives a default DateTime instead of an error.
    return engine::DateTime::Parse(createdDate).value_or(engine::DateTime());
}

/// Returns the tags of the page in lower case, without the content of its scripts.
static std::string TagsOf(const std::string& page)
{
    constexpr std::string_view ScriptEnd = "</script";
    const std::string text = engine::ToLower(page);
    std::string tags;
    for (size_t at = text.find('<'); at != std::string::npos; at = text.find('<', at)) {
        // A tag that is never closed reaches to the end of the text.
        const size_t end = std::min(text.find('>', at), text.size());
        const std::string_view tag = std::string_view(text).substr(at, end - at);
        tags += tag;
        // Jumping to the end tag skips the script's content, where a "<" or the word "password"
        // would be mistaken for a part of the page. If the end tag is missing, the search ends
        // here.
        at = tag.starts_with("<script") ? text.find(ScriptEnd, end) : end;
    }
    return tags;
}

static bool HasSignIn(const std::string& tags)
{
    auto has = [&tags](std::string_view part) { return tags.find(part) != std::string::npos; };
    // A form alone isn't enough, because a game can have one, too. The space before "action="
    // keeps longer attribute names such as "data-action=" from matching.
    return has("<form") && (has(" action=") || has("password"));
}

bool AsksForSignIn(const std::string& page) { return HasSignIn(TagsOf(page)); }

engine::Outcome CheckGamePage(const std::string& file)
{
    const engine::Result<std::string> page = engine::ReadFile(file);
    if (!page)
        return engine::Error{page.Message()};
    const std::string tags = TagsOf(*page);
    // This can't match an end tag, which begins with "</script".
    if (tags.find("<script") == std::string::npos)
        return engine::Error{"This page is no game: it has no script."};
    if (HasSignIn(tags))
        return engine::Error{"This page is no game: it asks for a sign-in."};
    return engine::Done{};
}

} // namespace rvx
