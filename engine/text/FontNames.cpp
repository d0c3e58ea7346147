#include "engine/base/Log.h"
#include "engine/text/Font.h"
#include "engine/text/FontFiles.h"

#include <map>

namespace engine {

namespace {

/// Adds the files with East Asian scripts and signs, which are used for letters that the given files lack. Growth
/// rounds the corners of the geometric Latin letters; the dense East Asian characters get less of it.
std::vector<Font::File> Files(std::initializer_list<Font::File> latin, float growth)
{
    std::vector<Font::File> files = latin;
    files.push_back({FontFiles::NotoCjk(), 0, growth, "ja"});
    files.push_back({FontFiles::NotoCjk(), 2, growth, "zh"});
    return files;
}

Font& TextFont()
{
    static Font font("Text", Files({{FontFiles::Manrope(), 0, 0.01f}}, 0));
    return font;
}

/// A rounder and bolder font for titles and numbers. Cyrillic letters come from its second file, because Quicksand has
/// none.
Font& TitleFont()
{
    static Font font("Title", Files({{FontFiles::Quicksand(), 0, 0.035f}, {FontFiles::Manrope(), 0, 0.025f}}, 0.01f));
    return font;
}

} // namespace

Font& FindFont(std::string_view name)
{
    // "Arial" and "LegacyRuntime" are names of built-in fonts that stored data and code may ask for.
    static const std::map<std::string_view, Font& (*)()> names = {
        {"", TextFont},
        {"Text", TextFont},
        {"Arial", TextFont},
        {"LegacyRuntime", TextFont},
        {"Title", TitleFont},
        {"Arial.ttf", TextFont},
        {"LegacyRuntime.ttf", TextFont},
    };
    auto found = names.find(name);
    if (found != names.end())
        return found->second();
    LogWarning("There is no font \"{}\", so the text font is used", name);
    return TextFont();
}

} // namespace engine
