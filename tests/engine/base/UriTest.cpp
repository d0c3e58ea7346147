/*
 * Each test feeds addresses as text to the parser or to a helper and compares the outcome with a
 * table. Parsing yields either a canonical address or nothing, and references are resolved against
 * an address that was parsed before.
 */
#include "engine/base/Uri.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Uri, CanonicalText)
{
    // Steps above the root are dropped, so `/../../Q` becomes `/Q`. An escape that is already
    // there stays, while a bare space becomes %20 and a lone percent sign %25.
    const std::pair<const char*, const char*> cases[] = {
        {"HTTPS://Example.ORG", "https://example.org/"},
        {"http://a.b:80/x/../y/./z", "http://a.b/y/z"},
        {"https://a.b:8443/../../Q?x=%20 y#f", "https://a.b:8443/Q?x=%20%20y#f"},
        {"https://a.b?q", "https://a.b/?q"},
        {"https://a.b/é 100%", "https://a.b/%C3%A9%20100%25"},
        {"https://me:pw@a.b/x/..", "https://me:pw@a.b/"},
        {"http://[::1]:8080/a", "http://[::1]:8080/a"},
        {"file:///tmp/a", "file:///tmp/a"},
        {"mailto:me@a.b", "mailto:me@a.b"},
        {"https://a.b//c//d/", "https://a.b//c//d/"},
    };
    for (auto [text, canonical] : cases) {
        auto uri = Uri::Parse(text);
        ASSERT_TRUE(uri) << text;
        EXPECT_EQ(uri->Text(), canonical);
        // Canonical text must come through a second parse unchanged.
        EXPECT_EQ(Uri::Parse(canonical)->Text(), canonical);
    }
    for (const char* bad : {"", "a.b/c", "/x", "http:", "http://", "http:///x", "https://a b/", "https://a.b:99999/",
                            "1x://a", "https://a.b:x/", "https://a\\b/", "https://a:1:2/"})
        EXPECT_FALSE(Uri::Parse(bad)) << bad;
}

TEST(Uri, PartsOfAnAddress)
{
    auto uri = Uri::Parse("https://Files.a.b:444/Dir/My%20Song.bundle?v=1+2&x");
    ASSERT_TRUE(uri);
    EXPECT_EQ(uri->host, "files.a.b");
    EXPECT_EQ(uri->port, 444);
    EXPECT_EQ(uri->path, "/Dir/My%20Song.bundle");
    EXPECT_EQ(uri->query, "v=1+2&x");
}

TEST(Uri, KnowsThisMachine)
{
    for (const char* host : {"127.0.0.1", "127.9.9.9", "0.0.0.0", "localhost", "game.localhost", "localhost.", "[::1]",
                             "[::]", "[::ffff:127.0.0.1]"})
        EXPECT_TRUE(IsLoopback(host)) << host;
    // The name `127.0.0.1.example` begins like a loopback address and `notlocalhost` ends like
    // one, so comparing only the start or the end isn't enough.
    for (const char* host : {"128.0.0.1", "192.168.0.1", "127.0.0.1.example", "notlocalhost", "[::2]", ""})
        EXPECT_FALSE(IsLoopback(host)) << host;
}

TEST(Uri, ResolvesReferences)
{
    // Relative paths start from the folder `/b/c/`. For `../../../g`, two steps reach the root and
    // the third is dropped, which gives `/g`. An empty reference keeps the query too.
    auto base = Uri::Parse("http://a/b/c/d;p?q");
    const std::pair<const char*, const char*> cases[] = {
        {"g", "http://a/b/c/g"},
        {"./g/", "http://a/b/c/g/"},
        {"/g", "http://a/g"},
        {"//g", "http://g/"},
        {"?y", "http://a/b/c/d;p?y"},
        {"", "http://a/b/c/d;p?q"},
        {"#s", "http://a/b/c/d;p?q#s"},
        {"..", "http://a/b/"},
        {"../..", "http://a/"},
        {"../../../g", "http://a/g"},
        {"g?y/./x", "http://a/b/c/g?y/./x"},
        {"https://z/1", "https://z/1"},
    };
    for (auto [reference, text] : cases)
        EXPECT_EQ(base->Resolve(reference)->Text(), text) << reference;
}

TEST(Uri, EscapesData)
{
    EXPECT_EQ(EscapeUri("a-b._~ +&=/é"), "a-b._~%20%2B%26%3D%2F%C3%A9");
    // A plus sign stays a plus sign, and what isn't a complete escape is left alone.
    EXPECT_EQ(UnescapeUri("a%20b+c%C3%a9%zz%4"), "a b+cé%zz%4");
}
