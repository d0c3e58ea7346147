/*
 * Prepares text for display and checks the form of e-mail addresses. Letters with marks are
 * replaced through a table that is built once, and scores are formatted first and then adapted to
 * the player's language. Text is UTF-8, so code that handles letters moves by whole characters,
 * not by bytes.
 */
#include "game/core/TextUtil.h"

#include "engine/base/Numbers.h"
#include "engine/base/Unicode.h"
#include "game/data/GameConfig.h"
#include "game/data/SettingController.h"

#include <algorithm>
#include <unordered_map>

namespace rvx {

using namespace engine;

// Maps each marked letter to its plain one, in both cases. The capitals are derived from the same
// list, so a new letter has to be added only once.
static std::unordered_map<char32_t, char> MakeFolds()
{
    constexpr std::pair<char, std::string_view> letters[] = {
        {'a', "áàảãạâấầẩẫậăắằẳẵặ"}, {'d', "đ"},           {'e', "éèẻẽẹêếềểễệ"}, {'i', "íìỉĩị"},
        {'o', "óòỏõọôốồổỗộơớờởỡợ"}, {'u', "úùủũụưứừửữự"}, {'y', "ýỳỷỹỵ"},
    };
    std::unordered_map<char32_t, char> folds;
    for (auto& [plain, marked] : letters) {
        std::string upper = ToUpper(marked);
        // NextCharacter moves `i` past the character, so the loop has no step of its own.
        for (size_t i = 0; i < marked.size();)
            folds[NextCharacter(marked, i)] = plain;
        for (size_t i = 0; i < upper.size();)
            folds[NextCharacter(upper, i)] = char(plain - 'a' + 'A');
    }
    return folds;
}

std::string TextUtil::RemoveDiacritics(std::string_view text)
{
    static const std::unordered_map<char32_t, char> folds = MakeFolds();
    std::string result;
    result.reserve(text.size());
    for (size_t i = 0; i < text.size();) {
        // `start` marks where the character begins, so one without an entry is copied with its
        // bytes unchanged. "Đà Nẵng" becomes "Da Nang".
        size_t start = i;
        auto fold = folds.find(NextCharacter(text, i));
        if (fold != folds.end())
            result += fold->second;
        else
            result += text.substr(start, i - start);
    }
    return result;
}

// Expects commas between groups and a point before decimals. "1,234.5" becomes "1.234,5" for "de"
// and "1 234,5" for "fr". Languages in neither list keep the text as it is.
std::string TextUtil::InLanguage(std::string number)
{
    constexpr std::string_view WithPoints[] = {"de", "es", "it", "pt", "vi"}, WithBlanks[] = {"fr", "ru"};
    const std::string& language = SettingController::CurrentLanguageCode();
    const bool hasBlanks = std::ranges::count(WithBlanks, language) > 0;
    if (GameConfig::SETTING_LANGUAGE_ENABLE == 0 || (!hasBlanks && std::ranges::count(WithPoints, language) == 0))
        return number;
    std::string local;
    // Both signs are exchanged in one pass. Two replacements in a row would turn the new points
    // into commas again.
    for (const char c : number)
        if (c == ',')
            local += hasBlanks ? "\u00A0" : "."; // a space at which a line can't be broken
        else
            local += c == '.' ? ',' : c;
    return local;
}

std::string TextUtil::FormatScore(double number) { return InLanguage(Format("{0:#,###0}", number)); }

namespace {

struct Duration {
    // 90061 seconds give 1 day, 1 hour, 1 minute and 1 second.
    explicit Duration(int s) : days(s / 86400), hours(s / 3600 % 24), minutes(s / 60 % 60), seconds(s % 60) {}
    int days, hours, minutes, seconds;
};

} // namespace

std::string TextUtil::FormatSeconds(int seconds)
{
    Duration time(seconds);
    std::string text;
    if (time.days >= 1)
        text += Format("{0}:", time.days);
    if (time.hours >= 1)
        text += Format("{0}:", time.hours);
    if (time.minutes >= 1)
        text += Format("{0:00}:", time.minutes);
    return text + Format("{0:00}", time.seconds);
}

// Units that are 0 are left out, except the seconds: 3605 gives "1h 5sec" and 0 gives "0sec".
std::string TextUtil::FormatSecondsWithUnits(int seconds)
{
    Duration time(seconds);
    std::string text;
    if (time.days >= 1)
        text += Format("{0}d ", time.days);
    if (time.hours >= 1)
        text += Format("{0}h ", time.hours);
    if (time.minutes >= 1)
        text += Format("{0}m ", time.minutes);
    return text + Format("{0}sec", time.seconds);
}

std::string TextUtil::UppercaseFirstLetter(std::string_view text)
{
    size_t length = std::min<size_t>(text.size(), 1);
    // Bytes of the form 10xxxxxx continue a character. For "élan" the length becomes 2, and the
    // result is "Élan".
    while (length < text.size() && (text[length] & 0xC0) == 0x80)
        ++length; // the rest of one letter in UTF-8
    return ToUpper(text.substr(0, length)) + std::string(text.substr(length));
}

// Setting bit 32 turns an ASCII capital into its small letter: 65 ('A') becomes 97 ('a').
static bool IsLetterOrDigit(char c) { return (c >= '0' && c <= '9') || ((c | 32) >= 'a' && (c | 32) <= 'z'); }

static bool IsMailboxWord(std::string_view word)
{
    constexpr std::string_view signs = "!#$%&'*+/=?^_`{|}~-";
    return !word.empty() && std::all_of(word.begin(), word.end(), [&](char c) {
        return IsLetterOrDigit(c) || signs.find(c) != std::string_view::npos;
    });
}

static bool IsDomainLabel(std::string_view label)
{
    // The check for an empty label must come first, because `front` and `back` need a character. A
    // hyphen is allowed only inside.
    return !label.empty() && IsLetterOrDigit(label.front()) && IsLetterOrDigit(label.back()) &&
           std::all_of(label.begin(), label.end(), [](char c) { return IsLetterOrDigit(c) || c == '-'; });
}

bool TextUtil::IsValidEmail(std::string_view text)
{
    if (text.ends_with('\n'))
        text.remove_suffix(1);
    // Splits at the first @. A second one ends up in the domain, where IsDomainLabel refuses it.
    size_t at = text.find('@');
    if (at == std::string_view::npos)
        return false;
    std::vector<std::string> mailbox = Split(text.substr(0, at), "."), domain = Split(text.substr(at + 1), ".");
    // The domain needs at least two labels, so a name without a point is refused.
    return std::all_of(mailbox.begin(), mailbox.end(), IsMailboxWord) && domain.size() > 1 &&
           std::all_of(domain.begin(), domain.end(), IsDomainLabel);
}

} // namespace rvx
