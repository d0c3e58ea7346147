/*
 * Checks hashing, Base64 and UUIDs against fixed texts or, where the result is random, against a
 * pattern. One Base64 table serves both directions, so that encoder and decoder must agree.
 */
#include "engine/base/Hash.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace engine;

TEST(Hash, Sha1)
{
    EXPECT_EQ(Sha1Hex(""), "da39a3ee5e6b4b0d3255bfef95601890afd80709");
    EXPECT_EQ(Sha1Hex("abc"), "a9993e364706816aba3e25717850c26c9cd0d89d");
    // These 56 bytes leave no room in a 64-byte block for the end mark and the 8-byte length, so
    // the padding needs a second block.
    EXPECT_EQ(Sha1Hex("abcdbcdecdefdefgefghfghighijhijkijkljklmklmnlmnomnopnopq"),
              "84983e441c3bd26ebaae4aa1f95129e5e54670f1");
    EXPECT_EQ(Sha1Hex(std::string(1'000'000, 'a')), "34aa973cd4c4daa4f61eeb2bdbad27316534016f");
}

TEST(Hash, Sha256) { EXPECT_EQ(Sha256Hex("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad"); }

TEST(Hash, Base64)
{
    const std::pair<std::string, const char*> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foobar", "Zm9vYmFy"}, {"\xFF\xFE\xFD", "//79"},
    };
    for (auto& [bytes, text] : cases) {
        EXPECT_EQ(EncodeBase64(bytes), text);
        EXPECT_EQ(DecodeBase64(text), bytes);
    }
    EXPECT_EQ(DecodeBase64(" Zm9v\r\nYmFy "), "foobar");
    // Padding must complete a group of four exactly, and nothing may follow it.
    for (const char* bad : {"Z", "Zg", "Zg=", "Zg===", "Zg==Zg==", "Z!==", "====", "Zm9v="})
        EXPECT_FALSE(DecodeBase64(bad)) << bad;
}

TEST(Hash, Uuid)
{
    // The fixed 4 is the version, and [89ab] holds the variant bits.
    EXPECT_THAT(NewUuid(),
                testing::MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}"));
    EXPECT_THAT(NewUuidDigits(), testing::MatchesRegex("[0-9a-f]{32}"));
    EXPECT_NE(NewUuid(), NewUuid());
}
