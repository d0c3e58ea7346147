/*
 * Sends JSON payloads to WebGameStorage and compares both the replies and the bytes on disk. Ask
 * turns a reply into one text, and Stored reads the file past the service, so a wrong reply and a
 * wrong file show up separately. Without an active game, files go to the folder "default"; the
 * tests about names set a game first. The size limit for a game is static, so the test that lowers
 * it has to put it back.
 */
#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "game/webgames/services/WebGameStorage.h"
#include "tests/game/webgames/Asking.h"

using namespace engine;
using namespace rvx;

namespace {

class WebGameStorageTest : public test::WorldTest {
protected:
    using Act = void (WebGameStorage::*)(const Json&, const BridgeReply&) const;
    std::string Ask(Act act, const std::string& payload) const
    {
        return test::Ask([&](const Json& json, const BridgeReply& reply) { (storage.*act)(json, reply); }, payload);
    }
    std::string Write(const std::string& payload) const { return Ask(&WebGameStorage::WriteStorageFile, payload); }
    std::string WriteChunk(const std::string& payload) const
    {
        return Ask(&WebGameStorage::WriteStorageFileChunk, payload);
    }
    std::string Read(const std::string& payload) const { return Ask(&WebGameStorage::ReadStorageFile, payload); }
    std::string ReadChunk(const std::string& payload) const
    {
        return Ask(&WebGameStorage::ReadStorageFileChunk, payload);
    }
    std::string Stored(const std::string& name) const
    {
        const Result<std::string> bytes = ReadFile(root + "/default/" + name);
        return bytes ? *bytes : "missing";
    }

    TestFolder folder;
    // The path under which the service keeps one folder for each game.
    std::string root = GetFolders().persistent + "/web-game-storage";
    WebGameStorage storage;
};

} // namespace

TEST_F(WebGameStorageTest, WhatIsWrittenIsReadBack)
{
    // Sizes are counted in bytes: "é" takes two in UTF-8, so "né" has 3.
    EXPECT_THAT(Write(R"({"path": "a/b.txt", "content": "né"})"),
                HasSubstr(R"({"path":"a/b.txt","encoding":"utf8","appended":false,"writtenSize":3,"size":3,)"));
    // "IQ==" is the single byte "!", which makes 4 bytes in all. The encoding is trimmed and its
    // case ignored, and the text "true" works as a boolean.
    EXPECT_THAT(Write(R"({"path": "a/b.txt", "content": "IQ==", "encoding": " BASE64 ", "append": "true"})"),
                HasSubstr(R"("appended":true,"writtenSize":1,"size":4,)"));
    // The path is resolved to a/b.txt, but the reply repeats it as it was asked for.
    EXPECT_THAT(Read(R"({"path": "a/./b.txt"})"),
                HasSubstr(R"({"path":"a/./b.txt","encoding":"utf8","content":"né!","size":4,"modifiedAtUtc":"20)"));
    EXPECT_THAT(Read(R"({"path": "a/b.txt", "encoding": "base64"})"), HasSubstr(R"("content":"bsOpIQ==")"));
    // The file is 6E C3 A9 21, so offset 2 falls into the middle of "é". The lone A9 becomes a
    // replacement character, while the length still counts 2 bytes.
    EXPECT_EQ(
        ReadChunk(R"({"path": "a/b.txt", "offset": 2})"),
        R"({"path":"a/b.txt","offset":2,"length":2,"totalSize":4,"encoding":"utf8","content":"�!","hasMore":false})");
    // An offset at the very end gives an empty piece, not an error.
    EXPECT_THAT(ReadChunk(R"({"path": "a/b.txt", "offset": 4})"), HasSubstr(R"("length":0,)"));
    EXPECT_EQ(Ask(&WebGameStorage::DeleteStorageFile, R"({"path": "a/b.txt"})"),
              R"({"path":"a/b.txt","deleted":true})");
    EXPECT_EQ(Ask(&WebGameStorage::DeleteStorageFile, R"({"path": "a/b.txt"})"),
              R"({"path":"a/b.txt","deleted":false})");
    EXPECT_EQ(Ask(&WebGameStorage::QueryStorageFile, R"({"path": "a/b.txt"})"), R"({"path":"a/b.txt","exists":false})");

    // Content that isn't a text is stored as indented JSON. An explicit null makes an empty file,
    // whereas missing content is refused.
    Write(R"({"path": "c", "content": {"a": 1}})");
    EXPECT_EQ(Stored("c"), "{\n  \"a\": 1\n}");
    Write(R"({"path": "c", "content": null})");
    EXPECT_EQ(Stored("c"), "");
}

TEST_F(WebGameStorageTest, FilesGrowByPieces)
{
    // The pieces come out of order. "ghi" at 6 leaves a gap from 3 to 5, and "def" must fill it
    // without cutting off what follows.
    for (const char* piece : {R"("abc", "offset": 0)", R"("ghi", "offset": 6)", R"("def", "offset": 3)"})
        WriteChunk(R"({"path": "f", "content": )" + std::string(piece) + "}");
    EXPECT_EQ(Stored("f"), "abcdefghi");
    // An offset of -1 appends. The file has 9 bytes, so the reply names 9 as the real offset.
    EXPECT_THAT(WriteChunk(R"({"path": "f", "content": "!", "offset": -1})"), HasSubstr(R"("offset":9,)"));
    // The file has 10 bytes, so bytes 10 and 11 are filled with zeros and "x" makes 13. The
    // expected text needs its length given, because it contains zeros.
    WriteChunk(R"({"path": "f", "content": "x", "offset": 12})");
    EXPECT_EQ(Stored("f"), std::string("abcdefghi!\0\0x", 13));
    // Without an offset the piece replaces the whole file.
    WriteChunk(R"({"path": "f", "content": "new"})");
    EXPECT_EQ(Stored("f"), "new");
}

TEST_F(WebGameStorageTest, NoPathLeadsOutOfTheGamesFolder)
{
    // A file of another game, which the first path would reach if it weren't refused.
    ASSERT_TRUE(WriteFile(root + "/other/save.json", "secret"));
    for (const char* path : {"../other/save.json", "/etc/hosts", "a/../../x", "..", "a\\u0000b"}) {
        const std::string payload = R"({"content": "x", "path": ")" + std::string(path) + "\"}";
        EXPECT_THAT(Write(payload), StartsWith("INVALID_PATH")) << path;
        EXPECT_THAT(Read(payload), StartsWith("INVALID_PATH")) << path;
        EXPECT_THAT(Ask(&WebGameStorage::DeleteStorageFile, payload), StartsWith("INVALID_PATH")) << path;
    }
    // The game's own folder is a valid path, but not a file.
    EXPECT_THAT(Read(R"({"path": "."})"), StartsWith("FILE_NOT_FOUND"));
    // Letters, also those beyond ASCII, digits and hyphens stay, and the other characters here
    // become underscores. " ../.. " is trimmed first, so its five characters give five
    // underscores.
    for (const auto& [id, name] : {std::pair("my.game/1", "my_game_1"), {" ../.. ", "_____"}, {"ñ-1", "ñ-1"}}) {
        WebGameEntry entry;
        entry.gameId = id;
        storage.SetActiveGame(&entry);
        Write(R"({"path": "a", "content": "x"})");
        EXPECT_TRUE(FileExists(root + "/" + name + "/a")) << name;
    }
}

TEST_F(WebGameStorageTest, RefusesWhatMakesNoSense)
{
    // One byte more than a single transfer may have. The file is written directly, because the
    // service would refuse it.
    const std::string large(WebGameStorage::MaxTransferBytes + 1, 'x');
    ASSERT_TRUE(WriteFile(root + "/default/full", large));
    struct Case {
        Act act;
        std::string payload, answer;
    };
    // Some payloads are wrong in two ways and so fix the order of the checks: a missing file is
    // reported before a bad encoding, a bad encoding before the size, and a bad offset before a
    // bad length.
    const Case cases[] = {
        {&WebGameStorage::ReadStorageFile, "{}", "INVALID_REQUEST: Storage path is required."},
        {&WebGameStorage::ReadStorageFile, R"({"path": "no", "encoding": "hex"})",
         "FILE_NOT_FOUND: Storage file does not exist: no"},
        {&WebGameStorage::ReadStorageFile, R"({"path": "full", "encoding": "utf-8"})",
         "UNSUPPORTED_ENCODING: Supported encodings are utf8 and base64."},
        {&WebGameStorage::ReadStorageFile, R"({"path": "full"})",
         "FILE_TOO_LARGE: File size 4194305 bytes exceeds limit 4194304. Use readStorageFileChunk instead."},
        {&WebGameStorage::ReadStorageFileChunk, R"({"path": "full", "offset": -1, "length": 0})",
         "INVALID_REQUEST: Chunk offset must be >= 0."},
        {&WebGameStorage::ReadStorageFileChunk, R"({"path": "full", "length": 4194305})",
         "INVALID_REQUEST: Chunk length must be between 1 and 4194304."},
        {&WebGameStorage::ReadStorageFileChunk, R"({"path": "full", "length": "long"})",
         "thrown: a whole number was expected, not \"long\""},
        {&WebGameStorage::WriteStorageFile, R"({"path": "x"})", "INVALID_REQUEST: Storage write requires content."},
        {&WebGameStorage::WriteStorageFile, R"({"path": "x", "content": "?", "encoding": "base64"})",
         "INVALID_CONTENT: The content is not a valid Base64 text."},
        {&WebGameStorage::WriteStorageFile, R"({"path": "x/y", "content": "", "createDirectories": false})",
         "FILE_WRITE_FAILED: The folder does not exist."},
        {&WebGameStorage::WriteStorageFile, R"({"path": "full", "content": ")" + large + "\"}",
         "PAYLOAD_TOO_LARGE: Content 4194305 bytes exceeds limit 4194304. Use writeStorageFileChunk instead."},
        {&WebGameStorage::WriteStorageFileChunk, R"({"path": "full", "content": ")" + large + "\"}",
         "PAYLOAD_TOO_LARGE: Chunk size 4194305 bytes exceeds limit 4194304."},
    };
    for (const Case& each : cases)
        EXPECT_EQ(Ask(each.act, each.payload), each.answer);
    EXPECT_EQ(Stored("full").size(), large.size()); // the file is unchanged
}

TEST_F(WebGameStorageTest, NoGameFillsTheDisk)
{
    const int64_t usual = std::exchange(WebGameStorage::mostBytes, 100'000);
    const std::string half(60'000, 'x');
    const std::string full = "FILE_WRITE_FAILED: The game's files may have 100000 bytes in all.";
    EXPECT_THAT(Write(R"({"path": "save", "content": ")" + half + "\"}"), HasSubstr("\"size\":60000"));
    EXPECT_EQ(Write(R"({"path": "b", "content": ")" + half + "\"}"), full);
    // Appending would make 120000 bytes, so the old content counts as well.
    EXPECT_EQ(Write(R"({"path": "save", "append": true, "content": ")" + half + "\"}"), full);
    // The largest 64-bit offset plus one byte would overflow. It must be refused like any other
    // write beyond the limit.
    EXPECT_EQ(WriteChunk(R"({"path": "save", "offset": 9223372036854775807, "content": "x"})"), full);
    // Replacing a file counts the new content instead of the old: 60000 bytes, not 120000.
    EXPECT_THAT(Write(R"({"path": "save", "content": ")" + half + "\"}"), HasSubstr("\"size\":60000"));
    for (int i = 0; i < 20; ++i) // empty files take room too
        Write(R"({"path": "folder)" + std::to_string(i) + R"(/a", "content": ""})");
    // 40000 bytes are left. Fewer than 8 of the 20 folders may appear, so an empty file with its
    // folder must count for more than 5000 bytes, and a refused write must not leave its folder
    // behind.
    EXPECT_LT(ListFolders(root + "/default").size(), 8);
    EXPECT_EQ(Stored("save"), half);
    WebGameStorage::mostBytes = usual;
}

TEST_F(WebGameStorageTest, GamesOfSimilarNamesHaveFoldersOfTheirOwn)
{
    // Both "a.b" and "a_b" turn into the folder name a_b. This one exists before any game has
    // asked for it.
    ASSERT_TRUE(WriteFile(root + "/a_b/save", "of old"));
    auto ask = [&](const char* id) {
        const WebGameEntry entry{.gameId = id};
        storage.SetActiveGame(&entry);
        return Read(R"({"path": "save"})");
    };
    EXPECT_THAT(ask("a.b"), HasSubstr("of old")) << "the first game that asks must get the existing folder";
    EXPECT_THAT(ask("a_b"), StartsWith("FILE_NOT_FOUND"));
    // The folder stays with the first game, even after the other one has asked.
    EXPECT_THAT(ask("a.b"), HasSubstr("of old"));
}
