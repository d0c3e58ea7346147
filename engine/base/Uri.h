/// Web addresses by RFC 3986. Two texts of one address become the same Text(), so that it can be a key.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

struct Uri {
    std::string scheme;               ///< lower case
    std::string user;                 ///< before the "@", mostly empty
    std::string host;                 ///< lower case; empty without "//"
    int port = 0;                     ///< 0 = the scheme's own
    std::string path;                 ///< escaped, without dot segments; "/" when a host stands alone
    std::optional<std::string> query; ///< as written, without the "?"
    std::optional<std::string> fragment;

    /// Absolute addresses only. What has to be escaped is, what was escaped stays.
    static std::optional<Uri> Parse(std::string_view text);
    /// The address that a reference ("../a.png", "?b", "//host/c") means on this page.
    std::optional<Uri> Resolve(std::string_view reference) const;
    std::string Text() const;
    bool IsWeb() const { return scheme == "http" || scheme == "https"; }
};

/// Keeps letters, digits and "-._~"; all other bytes become %XX.
std::string EscapeUri(std::string_view text);
/// Broken escapes and "+" stay as they are.
std::string UnescapeUri(std::string_view text);

} // namespace engine
