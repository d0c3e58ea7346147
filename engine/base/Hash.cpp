#include "engine/base/Hash.h"

#include <array>
#include <bit>
#include <fmt/format.h>
#include <random>

namespace engine {

namespace {

using Words = std::array<uint32_t, 5>;

void AddSha1Block(Words& state, const char* block)
{
    uint32_t w[80];
    for (int i = 0; i < 16; i++) {
        w[i] = 0;
        for (int j = 0; j < 4; j++)
            w[i] = w[i] << 8 | static_cast<unsigned char>(block[i * 4 + j]);
    }
    for (int i = 16; i < 80; i++)
        w[i] = std::rotl(w[i - 3] ^ w[i - 8] ^ w[i - 14] ^ w[i - 16], 1);

    auto [a, b, c, d, e] = state;
    for (int i = 0; i < 80; i++) {
        uint32_t mix = i < 20   ? ((b & c) | (~b & d)) + 0x5A827999
                       : i < 40 ? (b ^ c ^ d) + 0x6ED9EBA1
                       : i < 60 ? ((b & c) | (b & d) | (c & d)) + 0x8F1BBCDC
                                : (b ^ c ^ d) + 0xCA62C1D6;
        uint32_t next = std::rotl(a, 5) + mix + e + w[i];
        e = d;
        d = c;
        c = std::rotl(b, 30);
        b = a;
        a = next;
    }
    const uint32_t added[] = {a, b, c, d, e};
    for (int i = 0; i < 5; i++)
        state[i] += added[i];
}

constexpr std::string_view Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

} // namespace

std::string Sha1Hex(std::string_view bytes)
{
    Words state = {0x67452301, 0xEFCDAB89, 0x98BADCFE, 0x10325476, 0xC3D2E1F0};
    uint64_t bits = bytes.size() * 8;
    for (; bytes.size() >= 64; bytes.remove_prefix(64))
        AddSha1Block(state, bytes.data());

    std::string tail(bytes);
    tail += '\x80';
    tail.resize(tail.size() <= 56 ? 56 : 120);
    for (int shift = 56; shift >= 0; shift -= 8)
        tail += char(bits >> shift);
    for (size_t i = 0; i < tail.size(); i += 64)
        AddSha1Block(state, tail.data() + i);
    return fmt::format("{:08x}{:08x}{:08x}{:08x}{:08x}", state[0], state[1], state[2], state[3], state[4]);
}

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
