/*
 * Splits addresses into their parts and joins them again. Parse cuts the scheme off the front,
 * then the fragment and the query off the end, and reads the rest as authority and path. Each step
 * works on the shorter text that the step before has left, so their order matters. Resolve
 * combines a parsed address with a reference, and Text and Origin write the parts back. Escapes
 * are mended while parsing, so writing needs no escaping.
 */
#include "engine/base/Uri.h"

#include "engine/base/Unicode.h"

#include <algorithm>
#include <arpa/inet.h>
#include <charconv>
#include <netinet/in.h>
#include <utility>
#include <vector>

namespace engine {

namespace {

constexpr std::pair<std::string_view, int> DefaultPorts[] = {
    {"http", 80}, {"https", 443}, {"ws", 80}, {"wss", 443}, {"ftp", 21}};

bool IsLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
bool IsDigit(char c) { return c >= '0' && c <= '9'; }

int HexValue(char c)
{
    if (IsDigit(c))
        return c - '0';
    // Setting bit 0x20 turns "A" to "F" into "a" to "f", so one range serves both cases.
    char lower = char(c | 0x20);
    return lower >= 'a' && lower <= 'f' ? lower - 'a' + 10 : -1;
}

bool IsEscape(std::string_view text, size_t at)
{
    // The length is checked first, so that nothing behind the text is read: "%4" at the end is no
    // escape.
    return at + 2 < text.size() && text[at] == '%' && HexValue(text[at + 1]) >= 0 && HexValue(text[at + 2]) >= 0;
}

void AppendEscaped(std::string& out, char c)
{
    constexpr char digits[] = "0123456789ABCDEF";
    // A plain char can be negative from 0x80 on and would then be a wrong index. The byte 0xC3
    // gives 12 and 3, so "%C3".
    auto byte = static_cast<unsigned char>(c);
    out.append({'%', digits[byte >> 4], digits[byte & 15]});
}

/// Escapes only characters that are not allowed in an address: blanks, quotes, brackets, all outside ASCII.
std::string MendEscapes(std::string_view text)
{
    std::string out;
    for (size_t i = 0; i < text.size(); i++) {
        char c = text[i];
        // Where char is signed, bytes from 0x80 on are negative and the first comparison finds
        // them, otherwise the second does. A "%" that begins no escape is escaped too: "100%"
        // becomes "100%25". Mending the result again changes nothing.
        bool bad = c <= ' ' || c >= 0x7F || std::string_view("\"<>\\^`{|}").find(c) != std::string_view::npos;
        if (bad || (c == '%' && !IsEscape(text, i)))
            AppendEscaped(out, c);
        else
            out += c;
    }
    return out;
}

// Works like a stack of pieces: "/a/b/../c" is split into "", "a", "b", ".." and "c". The ".."
// removes "b", and joining the rest gives "/a/c".
std::string RemoveDotSegments(std::string_view path)
{
    std::vector<std::string> pieces = Split(path, "/"), kept;
    for (size_t i = 0; i < pieces.size(); i++) {
        bool last = i + 1 == pieces.size();
        if (pieces[i] == "..") {
            // The first piece is the empty one before the leading slash. It has to stay, so
            // "/../a" can't climb above the root and gives "/a".
            if (kept.size() > 1)
                kept.pop_back();
            // An empty last piece keeps the slash at the end: "/a/b/.." gives "/a/".
            if (last)
                kept.emplace_back();
        } else if (pieces[i] != ".") {
            kept.push_back(std::move(pieces[i]));
        } else if (last) {
            kept.emplace_back();
        }
    }
    std::string out;
    for (size_t i = 0; i < kept.size(); i++)
        out.append(i > 0 ? "/" : "").append(kept[i]);
    return out;
}

/// Cuts the text off at the mark and returns what stood behind it, or nothing if there is no mark.
std::optional<std::string> TakeBehind(std::string_view& text, char mark)
{
    size_t found = text.find(mark);
    if (found == std::string_view::npos)
        return std::nullopt;
    std::string behind = MendEscapes(text.substr(found + 1));
    text = text.substr(0, found);
    return behind;
}

// Returns 0 if the text doesn't begin with a scheme. A single letter isn't enough, so "C:/a" has
// none.
size_t SchemeLength(std::string_view text)
{
    size_t colon = text.find(':');
    if (colon == std::string_view::npos || colon < 2 || !IsLetter(text[0]))
        return 0;
    bool valid = std::all_of(text.begin(), text.begin() + colon,
                             [](char c) { return IsLetter(c) || IsDigit(c) || c == '+' || c == '-' || c == '.'; });
    return valid ? colon : 0;
}

/// Reads "user@host:port". Returns false if it is invalid.
bool ReadAuthority(Uri& uri, std::string_view text)
{
    // The last "@" counts, so the user may contain others.
    if (size_t at = text.rfind('@'); at != std::string_view::npos) {
        uri.user = MendEscapes(text.substr(0, at));
        text.remove_prefix(at + 1);
    }
    size_t colon = text.rfind(':'), bracket = text.rfind(']');
    // Inside brackets, colons belong to an IPv6 address. In "[::1]:81" only the colon behind the
    // bracket begins a port.
    if (colon != std::string_view::npos && (bracket == std::string_view::npos || colon > bracket)) {
        std::string_view number = text.substr(colon + 1);
        auto [end, error] = std::from_chars(number.begin(), number.end(), uri.port);
        // Reading stops at the first character that is no digit, so the end is compared to refuse
        // "80x". An empty number, as in "host:", leaves the port at 0.
        if (!number.empty() && (error != std::errc() || end != number.end() || uri.port < 0 || uri.port > 65535))
            return false;
        text = text.substr(0, colon);
    }
    // Needs the scheme in lower case, which Parse sets before. "https" with 443 is stored as 0,
    // the same as without a port.
    if (std::find(std::begin(DefaultPorts), std::end(DefaultPorts),
                  std::pair(std::string_view(uri.scheme), uri.port)) != std::end(DefaultPorts))
        uri.port = 0;
    uri.host = ToLower(text);
    bool clean = std::none_of(text.begin(), text.end(), [](char c) {
        return (c >= 0 && c <= ' ') || std::string_view("\"<>\\^`{|}%@/").find(c) != std::string_view::npos;
    });
    bool bracketed = text.starts_with('[') && text.ends_with(']');
    return clean && (bracketed || text.find_first_of(":[]") == text.npos) && (!text.empty() || uri.scheme == "file");
}

} // namespace

std::optional<Uri> Uri::Parse(std::string_view text)
{
    size_t length = SchemeLength(text);
    if (length == 0)
        return std::nullopt;
    Uri uri;
    uri.scheme = ToLower(text.substr(0, length));
    text.remove_prefix(length + 1);
    // The fragment goes first because it may contain a "?". "a?b#c?d" has the fragment "c?d" and
    // the query "b".
    uri.fragment = TakeBehind(text, '#');
    uri.query = TakeBehind(text, '?');
    // Addresses like "mailto:someone" have only a path, which is not split at slashes. Web and
    // file addresses are refused in this form.
    if (!text.starts_with("//")) {
        uri.path = MendEscapes(text);
        return uri.IsWeb() || uri.scheme == "file" ? std::nullopt : std::optional(uri);
    }
    text.remove_prefix(2);
    size_t slash = std::min(text.find('/'), text.size());
    if (!ReadAuthority(uri, text.substr(0, slash)))
        return std::nullopt;
    uri.path = slash < text.size() ? RemoveDotSegments(MendEscapes(text.substr(slash))) : "/";
    return uri;
}

std::optional<Uri> Uri::Resolve(std::string_view reference) const
{
    if (SchemeLength(reference) > 0)
        return Parse(reference);
    if (reference.starts_with("//"))
        return Parse(scheme + ":" + std::string(reference));
    Uri result = *this;
    result.fragment = TakeBehind(reference, '#');
    auto newQuery = TakeBehind(reference, '?');
    // A wholly empty reference, or one with only a fragment, keeps the old query. Any other
    // replaces it, even by none.
    if (newQuery || !reference.empty())
        result.query = newQuery;
    // A relative path replaces everything behind the last slash: "../c" on "/a/b" becomes
    // "/a/../c" and then "/c". With "?x" alone, the old path stays.
    if (reference.starts_with('/'))
        result.path = RemoveDotSegments(MendEscapes(reference));
    else if (!reference.empty())
        result.path = RemoveDotSegments(path.substr(0, path.rfind('/') + 1) + MendEscapes(reference));
    return result;
}

std::string Uri::Text() const
{
    std::string out = scheme + ":";
    if (!host.empty() || scheme == "file")
        out.append("//").append(user).append(user.empty() ? "" : "@").append(host);
    if (port != 0)
        out.append(":").append(std::to_string(port));
    out += path;
    if (query)
        out.append("?").append(*query);
    if (fragment)
        out.append("#").append(*fragment);
    return out;
}

std::string Uri::Origin() const { return scheme + "://" + host + (port == 0 ? "" : ":" + std::to_string(port)); }

bool IsLoopback(std::string_view host)
{
    if (host.starts_with('[') && host.ends_with(']'))
        host = host.substr(1, host.size() - 2);
    const std::string text(host.ends_with('.') ? host.substr(0, host.size() - 1) : host);
    // Takes the address in network byte order. All of 127.x.x.x counts, and so does 0.0.0.0.
    auto isHere = [](uint32_t four) { return four == INADDR_ANY || ntohl(four) >> 24 == 127; };
    in_addr four{};
    in6_addr six{};
    if (::inet_pton(AF_INET, text.c_str(), &four) == 1)
        return isHere(four.s_addr);
    if (::inet_pton(AF_INET6, text.c_str(), &six) == 1)
        return IN6_IS_ADDR_LOOPBACK(&six) || IN6_IS_ADDR_UNSPECIFIED(&six) ||
               (IN6_IS_ADDR_V4MAPPED(&six) && isHere(six.s6_addr32[3]));
    return text == "localhost" || text.ends_with(".localhost");
}

std::string EscapeUri(std::string_view text)
{
    std::string out;
    for (char c : text) {
        if (IsLetter(c) || IsDigit(c) || std::string_view("-._~").find(c) != std::string_view::npos)
            out += c;
        else
            AppendEscaped(out, c);
    }
    return out;
}

std::string UnescapeUri(std::string_view text)
{
    std::string out;
    for (size_t i = 0; i < text.size(); i++) {
        if (IsEscape(text, i)) {
            // "%41" gives 4 * 16 + 1 = 65, which is "A". The result isn't read again, so "%2541"
            // becomes "%41".
            out += char(HexValue(text[i + 1]) * 16 + HexValue(text[i + 2]));
            i += 2;
        } else {
            out += text[i];
        }
    }
    return out;
}

} // namespace engine
