/// Checksums, Base64 and random identifiers. Don't use them to keep secrets.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// Returns 40 lower-case hex digits. Used for the names of cached files.
std::string Sha1Hex(std::string_view bytes);
/// Returns 64 lower-case hex digits. Used to check that a download is the file that was announced.
std::string Sha256Hex(std::string_view bytes);
/// Returns a fast checksum, which changes whenever a single byte changes.
uint32_t Checksum(std::string_view bytes);

/// Uses the standard alphabet, with padding.
std::string EncodeBase64(std::string_view bytes);
/// Ignores white space. Returns nothing if the text is invalid.
std::optional<std::string> DecodeBase64(std::string_view text);

/// Returns a random UUID of lower-case hex digits: "8-4-4-4-12", or the 32 digits alone.
std::string NewUuid();
std::string NewUuidDigits();

} // namespace engine
