/// Checksums, Base64 and random identifiers. Nothing here keeps a secret.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// 40 lower-case hex digits: names of cached files.
std::string Sha1Hex(std::string_view bytes);
/// 64 lower-case hex digits: proves that a download is what its list promises.
std::string Sha256Hex(std::string_view bytes);
/// Quick, and never the same after the change of a single byte.
uint32_t Checksum(std::string_view bytes);

/// The standard letters, with padding.
std::string EncodeBase64(std::string_view bytes);
/// Ignores white space; anything else that does not belong there is a failure.
std::optional<std::string> DecodeBase64(std::string_view text);

/// A random UUID: "8-4-4-4-12" lower-case hex digits, or the 32 digits alone.
std::string NewUuid();
std::string NewUuidDigits();

} // namespace engine
