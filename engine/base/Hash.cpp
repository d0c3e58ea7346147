#include "engine/base/Hash.h"

#include <fmt/format.h>
#include <openssl/evp.h>
#include <random>

namespace engine {

namespace {

std::string Digest(const EVP_MD* kind, std::string_view bytes)
{
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int length = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, &length, kind, nullptr))
        return "";
    return fmt::format("{:02x}", fmt::join(digest, digest + length, ""));
}

constexpr std::string_view Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

} // namespace

std::string Sha1Hex(std::string_view bytes) { return Digest(EVP_sha1(), bytes); }
std::string Sha256Hex(std::string_view bytes) { return Digest(EVP_sha256(), bytes); }

uint32_t Checksum(std::string_view bytes)
{
    uint32_t hash = 2166136261;
    for (char c : bytes)
        hash = (hash ^ static_cast<unsigned char>(c)) * 16777619;
    return hash;
}

std::string EncodeBase64(std::string_view bytes)
{
    std::string out;
    out.reserve((bytes.size() + 2) / 3 * 4);
    for (size_t i = 0; i < bytes.size(); i += 3) {
        size_t count = std::min<size_t>(bytes.size() - i, 3);
        uint32_t group = 0;
        for (size_t j = 0; j < 3; j++)
            group = group << 8 | (j < count ? static_cast<unsigned char>(bytes[i + j]) : 0);
        for (size_t j = 0; j < 4; j++)
            out += j <= count ? Letters[group >> (18 - j * 6) & 63] : '=';
    }
    return out;
}

std::optional<std::string> DecodeBase64(std::string_view text)
{
    std::string out;
    out.reserve(text.size() / 4 * 3);
    uint32_t group = 0;
    int letters = 0, padding = 0;
    for (char c : text) {
        if (c == ' ' || (c >= '\t' && c <= '\r'))
            continue;
        size_t value = c == '=' ? 0 : Letters.find(c);
        padding += c == '=';
        if (value == Letters.npos || (padding > 0 && c != '=') || (c == '=' && letters % 4 < 2))
            return std::nullopt;
        group = group << 6 | uint32_t(value);
        if (++letters % 4 == 0)
            for (int shift = 16; shift >= padding * 8; shift -= 8)
                out += char(group >> shift);
    }
    if (letters % 4 != 0 || padding > 2)
        return std::nullopt;
    return out;
}

std::string NewUuid()
{
    // The system's own randomness, since the game's generators may be seeded.
    std::random_device random;
    uint32_t a = random(), b = random(), c = random(), d = random();
    return fmt::format("{:08x}-{:04x}-4{:03x}-{:04x}-{:04x}{:08x}", a, b >> 16, b & 0xFFF, 0x8000 | (c >> 16 & 0x3FFF),
                       c & 0xFFFF, d);
}

std::string NewUuidDigits()
{
    std::string digits = NewUuid();
    std::erase(digits, '-');
    return digits;
}

} // namespace engine
