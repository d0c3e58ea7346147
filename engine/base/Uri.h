/// Parses web addresses by RFC 3986. Spellings that only differ in the case of the host, in a default port or in dot
/// segments give the same Text(), so that it can be used as a key.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

struct Uri {
    std::string scheme;               ///< lower case
    std::string user;                 ///< before the "@", mostly empty
    std::string host;                 ///< lower case; empty without "//"
    int port = 0;                     ///< 0 = the scheme's default port
    std::string path;                 ///< escaped, without dot segments; "/" if there is only a host
    std::optional<std::string> query; ///< escaped like the path, without the "?"
    std::optional<std::string> fragment;

    /// Reads an absolute address. Escapes characters that are not allowed, and keeps existing escapes.
    static std::optional<Uri> Parse(std::string_view text);
    /// Returns the address that a reference ("../a.png", "?b", "//host/c") means on the page with this address.
    std::optional<Uri> Resolve(std::string_view reference) const;
    std::string Text() const;
    /// Returns the part that identifies the server, like "https://games.example:81".
    std::string Origin() const;
    bool IsWeb() const { return scheme == "http" || scheme == "https"; }
};

/// Returns true for names and addresses that can only mean this machine.
bool IsLoopback(std::string_view host);

/// Keeps letters, digits and "-._~"; all other bytes become %XX.
std::string EscapeUri(std::string_view text);
/// Replaces escapes by their bytes. Invalid escapes and "+" stay as they are.
std::string UnescapeUri(std::string_view text);

} // namespace engine
