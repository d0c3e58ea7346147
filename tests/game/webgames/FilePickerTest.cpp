/*
 * Tests how files get from the player's disk to a page and back, with prepared answers in place of
 * real dialogs. FileDialog::answers is a queue: each dialog takes the next entry, a path or a word
 * such as "cancel" or "fail", so the entries must be in the order of the calls. The helpers send
 * requests through test::Ask and compare the text of the answer. The picker works on copies in the
 * cache folder, and the tests count these to see that none stays behind.
 */
#include "engine/base/Hash.h"
#include "engine/input/Clipboard.h"
#include "engine/input/FileDialog.h"
#include "game/webgames/services/BridgeFileExportHandler.h"
#include "game/webgames/services/WebGameFilePicker.h"
#include "tests/game/webgames/Asking.h"

#include <optional>

using namespace engine;
using namespace rvx;

namespace {

class FilePickerTest : public test::WorldTest {
protected:
    FilePickerTest() { EXPECT_TRUE(WriteFile(chosen, std::string(600'000, 'x'))); }
    // The answers are static, so unused ones would otherwise reach the next test.
    ~FilePickerTest() override { FileDialog::answers.clear(); }

    std::string Pick(const std::string& payload)
    {
        return test::Ask([&](const Json& p, const BridgeReply& r) { picker->PickFile(p, r); }, payload);
    }
    std::string Start(const std::string& payload)
    {
        return test::Ask([&](const Json& p, const BridgeReply& r) { picker->PickFileStart(p, r); }, payload);
    }
    // The JSON is ignored here, since the picker takes the three values directly.
    std::string Chunk(const std::string& sessionId, int offset, int length)
    {
        return test::Ask(
            [&](const Json&, const BridgeReply& r) { picker->PickFileChunk(sessionId, offset, length, r); }, "{}");
    }
    static size_t Copies() { return ListFiles(GetFolders().cache + "/picked-files").size(); }

    TestFolder folder;
    std::string chosen = folder / "song.ogg";
    // An optional, so that a test can destroy the picker early and look at what it leaves behind.
    std::optional<WebGameFilePicker> picker{std::in_place};
};

} // namespace

TEST_F(FilePickerTest, AFileIsReadInPieces)
{
    FileDialog::answers = {chosen, chosen};
    const std::string id = (*Json::Parse(Start(R"({"chunkSize": 0})")))["sessionId"].AsText();
    ASSERT_TRUE(DeleteFile(chosen)); // the picker has made a copy
    // A length of -1 isn't an error but gives a piece of the default size, 262144.
    EXPECT_THAT(Chunk(id, 262144, -1), HasSubstr(R"("length":262144,"totalSize":600000,)"));
    // The length is cut to what is left: 600000 - 524288 = 75712.
    EXPECT_THAT(Chunk(id, 524288, 999999), HasSubstr(R"("length":75712,)"));
    // A single x is "eA==" in Base64, and more bytes follow it.
    EXPECT_THAT(Chunk(id, 524288, 1), testing::EndsWith(R"("contentBase64":"eA==","hasMore":true})"));
    // The offset must be less than the size; the end of the file itself is already refused.
    EXPECT_EQ(Chunk(id, 600000, 1), "INVALID_REQUEST: offset 600000 is outside file size 600000.");
    EXPECT_EQ(Chunk("other", 0, 1), "INVALID_SESSION: pickFile session was not found.");
    EXPECT_EQ(Copies(), 1);
    // Destroying the picker removes the copy of a session that was never closed.
    picker.reset();
    EXPECT_EQ(Copies(), 0);
}

TEST_F(FilePickerTest, SmallFilesComeWhole)
{
    const std::string small = folder / "a.PNG";
    ASSERT_TRUE(WriteFile(small, "four"));
    ASSERT_TRUE(WriteFile(folder / "empty", ""));
    // One answer for each Pick below, in the same order.
    FileDialog::answers = {small, small, folder / "empty", chosen, "cancel", "fail", folder / "missing"};
    // The name comes from the request, but the type from the chosen file, whose ending is
    // recognised in capitals too.
    EXPECT_EQ(Pick(R"({"preferredFileName": "b"})"),
              R"({"fileName":"b","mimeType":"image/png","size":4,"contentBase64":"Zm91cg=="})");
    EXPECT_EQ(Pick(R"({"maxBytes": 3})"), "FILE_TOO_LARGE: Selected file size 4 exceeds maxBytes 3.");
    EXPECT_EQ(Pick("{}"), "EMPTY_FILE: Selected file is empty or unreadable.");
    EXPECT_EQ(Pick("{}"), "FILE_TOO_LARGE: File 600000 bytes too large for single-shot pickFile; use "
                          "pickFileStart/pickFileChunk.");
    EXPECT_EQ(Pick("{}"), "USER_CANCELLED: No file was selected.");
    EXPECT_EQ(Pick("{}"), "PICKER_FAILED: the window can't be opened");
    EXPECT_EQ(Pick("{}"), "READ_FAILED: Picked file is not available.");
    // Neither success, refusal nor failure may leave a copy.
    EXPECT_EQ(Copies(), 0);
}

TEST_F(FilePickerTest, NobodyWaitsForEver)
{
    FileDialog::answers = {"nothing"};
    std::string answer;
    // Called without Ask, which would wait for the answer itself, whereas here the test controls
    // how much time passes.
    picker->PickFileStart(
        {}, {[](const Json&) {}, [&](std::string_view code,
                                     std::string_view message) { answer = std::string(code) + std::string(message); }});
    // Stops just short of the limit; the three steps below go past it.
    test::Frames(179, 1);
    EXPECT_EQ(answer, "");
    test::Frames(3, 1);
    EXPECT_EQ(answer, "PICKER_FAILEDTimed out waiting for file selection.");
}

TEST_F(FilePickerTest, ExportedFilesLieWhereThePlayerSays)
{
    ASSERT_TRUE(WriteFile(GetFolders().persistent + "/web-game-storage/default/a", "text"));
    WebGameStorage storage;
    auto share = [&](const std::string& payload) {
        // The handler is a temporary that is gone when the call returns, so work that goes on
        // longer must not refer to it.
        return test::Ask(
            [&](const Json& p, const BridgeReply& r) { BridgeFileExportHandler(storage).ShareStorageFile(p, r); },
            payload);
    };
    const std::string place = folder / "saved.txt";
    // The last path treats the file saved.txt as a folder, so writing there must fail.
    FileDialog::answers = {place, "cancel", "fail", folder / "saved.txt/x"};
    // Folders in the wished name are dropped. The name is only reported here, since the player's
    // choice decides where the file goes.
    EXPECT_EQ(share(R"({"path": "a", "fileName": "sub/dir/report.csv"})"),
              R"({"path":"a","fileName":"report.csv","mimeType":"application/octet-stream","size":4,"result":"done"})");
    EXPECT_EQ(*ReadFile(place), "text");
    Clipboard::SetText("the player's");
    // The text of the page goes to the clipboard only if the file is saved; after a cancelled
    // dialog the player's own text must still be there.
    EXPECT_THAT(share(R"({"path": "a", "text": "the page's"})"),
                AllOf(HasSubstr(R"("fileName":"export.bin",)"), HasSubstr("cancelled")));
    EXPECT_EQ(Clipboard::Text(), "the player's");
    EXPECT_EQ(share(R"({"path": "a"})"), "EXPORT_FAILED: the window can't be opened");
    EXPECT_THAT(share(R"({"path": "a"})"), StartsWith("EXPORT_FAILED: "));
    // The prepared answers are used up by now, so a missing file has to be reported without a
    // dialog.
    EXPECT_EQ(share(R"({"path": "b"})"), "FILE_NOT_FOUND: Storage file does not exist: b");
    FileDialog::answers = {place, place};
    // Leading dots are removed as well as folders, so a page can't suggest a hidden file.
    EXPECT_THAT(share(R"({"path": "a", "text": "the page's", "fileName": "x/.bashrc"})"), HasSubstr("\":\"bashrc\""));
    EXPECT_EQ(Clipboard::Text(), "the page's");
    // Line breaks around the name go too, and the dots behind the first one are still found.
    EXPECT_THAT(share(R"({"path": "a", "fileName": "\n..thesis.odt\n"})"), HasSubstr("\":\"thesis.odt\""));
}
