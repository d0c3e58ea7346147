/*
 * Lets the player pick a file and gives its content to the page as Base64 text. PickFile sends a
 * small file in one answer, while PickFileStart opens a session whose id the page then passes to
 * PickFileChunk and PickFileClose. Both go through Ask, which opens the dialog and starts
 * WaitForPickResult, a routine that waits for the choice. A session reads from its own copy in the
 * cache folder, which is deleted when the session is closed or the picker is disposed.
 */
#include "game/webgames/services/WebGameFilePicker.h"

#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "engine/base/Log.h"
#include "engine/base/Unicode.h"
#include "engine/base/Workers.h"
#include "engine/input/FileDialog.h"
#include "engine/object/Routine.h"
#include "engine/object/Time.h"
#include "game/webgames/services/NativeFilePickerRunner.h"

#include <filesystem>
#include <fmt/format.h>

namespace rvx {

using namespace engine;

namespace {

/// Returns the MIME type that belongs to the file's extension, or "" if it is unknown.
std::string MimeTypeOf(const std::string& fileName)
{
    static constexpr std::pair<std::string_view, const char*> Types[] = {
        {".png", "image/png"},         {".jpg", "image/jpeg"},      {".jpeg", "image/jpeg"}, {".webp", "image/webp"},
        {".gif", "image/gif"},         {".svg", "image/svg+xml"},   {".mp3", "audio/mpeg"},  {".ogg", "audio/ogg"},
        {".m4a", "audio/mp4"},         {".wav", "audio/wav"},       {".mp4", "video/mp4"},   {".webm", "video/webm"},
        {".json", "application/json"}, {".zip", "application/zip"}, {".txt", "text/plain"},  {".html", "text/html"},
        {".csv", "text/csv"},          {".pdf", "application/pdf"},
    };
    // The table has small letters only, so "Photo.PNG" is found as ".png".
    const std::string ending = ToLower(std::filesystem::path(fileName).extension().string());
    for (const auto& [known, type] : Types)
        if (ending == known)
            return type;
    return "";
}

/// Returns the number, or `usual` if there is none or if it is less than 1.
int PositiveOr(const Json& value, int usual)
{
    const int number = ReadInt(value).value_or(0);
    return number >= 1 ? number : usual;
}

Outcome CopyInto(const std::string& copy, const std::string& chosen)
{
    const std::filesystem::path folder = std::filesystem::path(copy).parent_path();
    if (Outcome made = CreateFolder(folder); !made)
        return made;
    std::error_code error;
    // If the free space can't be read, `available` is the largest number, so the check passes and
    // copy_file decides.
    if (std::filesystem::file_size(chosen, error) > std::filesystem::space(folder, error).available)
        return Error{"the disk has no room for it"};
    std::filesystem::copy_file(chosen, copy, error);
    return error ? Outcome(Error{error.message()}) : Done{};
}

} // namespace

struct WebGameFilePicker::Pick {
    std::shared_ptr<FileDialog> dialog;
    std::string preferredFileName;
    int chunkSize;
    std::optional<int> maxBytes; ///< limit for a file that is sent in one piece
    BridgeReply reply;
};

// Puts null into the pointer that waiting routines hold, so they open no session afterwards, and
// then deletes the copies of the open sessions.
void WebGameFilePicker::Dispose()
{
    *std::exchange(self, std::make_shared<WebGameFilePicker*>(this)) = nullptr;
    while (!sessions.empty())
        Close(sessions.begin()->first);
}

void WebGameFilePicker::PickFileStart(const Json& payload, const BridgeReply& reply) { Ask(payload, {}, reply); }

void WebGameFilePicker::PickFile(const Json& payload, const BridgeReply& reply)
{
    Ask(payload, PositiveOr(payload["maxBytes"], DefaultMaxBytes), reply);
}

// `maxBytes` decides the kind of answer: without it the page gets a session, with it the whole
// file.
void WebGameFilePicker::Ask(const Json& payload, std::optional<int> maxBytes, const BridgeReply& reply)
{
    // `mimeType` wins over `accept`. If both are missing or empty, any kind of file may be chosen.
    std::string kinds = ReadText(payload["mimeType"]).value_or("");
    if (kinds.empty())
        kinds = ReadText(payload["accept"]).value_or("");
    if (kinds.empty())
        kinds = "*/*";
    // A chunk size of 0 or less becomes the default, and one above LargestChunkSize is cut to it.
    Pick pick{.dialog = {},
              .preferredFileName = ReadText(payload["preferredFileName"]).value_or(""),
              .chunkSize = std::min(PositiveOr(payload["chunkSize"], DefaultChunkSize), LargestChunkSize),
              .maxBytes = maxBytes,
              .reply = reply};
    pick.dialog = std::make_shared<FileDialog>(FileDialog::Open(kinds));
    // A dialog that has already ended with an error couldn't be opened, so there is nothing to
    // wait for.
    if (pick.dialog->HasEnded() && !pick.dialog->Choice()) {
        const std::string& reason = pick.dialog->Choice().Message();
        LogError("[KtqBridge] pickFileStart(SAF) launch failed: {}", reason);
        return reply.onError("PICKER_FAILED", reason);
    }
    LogInfo("[KtqBridge] pickFileStart: asking for a file, mime={}", kinds);
    NativeFilePickerRunner::Instance()->Run(WaitForPickResult(self, std::move(pick)));
}

// Takes its arguments by value, because the routine goes on after Ask has returned and would be
// left with dangling references.
Routine WebGameFilePicker::WaitForPickResult(std::shared_ptr<WebGameFilePicker*> picker, Pick pick)
{
    for (float elapsed = 0; !pick.dialog->HasEnded(); elapsed += Time::UnscaledDelta()) {
        // The picker was disposed in the meantime, so the routine ends without an answer.
        if (!*picker)
            co_return;
        if (elapsed >= LongestChoice) {
            pick.reply.onError("PICKER_FAILED", "Timed out waiting for file selection.");
            co_return;
        }
        co_await NextFrame();
    }
    const Result<std::string> chosen = pick.dialog->Choice();
    if (!chosen) {
        LogError("[KtqBridge] pickFile READ_FAILED: {}", chosen.Message());
        pick.reply.onError("READ_FAILED", chosen.Message());
        co_return;
    }
    // An empty path means that the dialog ended without a choice, which isn't a read error.
    if (chosen->empty()) {
        pick.reply.onError("USER_CANCELLED", "No file was selected.");
        co_return;
    }
    // Checked again, because the loop skips its own check once the dialog has ended.
    if (!*picker)
        co_return;
    if (!FileExists(*chosen)) {
        pick.reply.onError("READ_FAILED", "Picked file is not available.");
        co_return;
    }
    PickSession file = DescribeFile(pick, *chosen);
    if (pick.maxBytes) {
        AnswerWhole(file, *pick.maxBytes, pick.reply);
        co_return;
    }
    // The session must point to a copy, never to the chosen file, because Close deletes whatever
    // is at `path`. The copy also keeps the content the same between chunks if the original is
    // changed.
    file.path = GetFolders().cache + "/picked-files/" + NewUuidDigits();
    Job<Done> copying = RunInBackground([copy = file.path, path = *chosen] { return CopyInto(copy, path); });
    while (!copying.Done())
        co_await NextFrame();
    // The picker may have been disposed during the copying. Then, or if the copying failed, no
    // session takes over the copy, so it is deleted below.
    if (*picker && copying.Get()) {
        (*picker)->Open(file, pick.reply);
        co_return;
    }
    (void)DeleteFile(file.path);
    pick.reply.onError("READ_FAILED", "Picked file is not available.");
}

WebGameFilePicker::PickSession WebGameFilePicker::DescribeFile(const Pick& pick, const std::string& chosen)
{
    const std::string name = std::filesystem::path(chosen).filename(), mimeType = MimeTypeOf(name);
    // An unreadable size becomes 0. AnswerWhole then reports an empty file, and Read refuses any
    // offset.
    const Result<int64_t> size = FileLength(chosen);
    PickSession file{.fileName = pick.preferredFileName.empty() ? name : pick.preferredFileName,
                     .mimeType = mimeType.empty() ? "application/octet-stream" : mimeType,
                     .size = size ? *size : 0,
                     .chunkSize = pick.chunkSize,
                     .path = chosen};
    LogInfo("[KtqBridge] pickFile OK: {} ({} bytes)", file.fileName, file.size);
    return file;
}

void WebGameFilePicker::AnswerWhole(const PickSession& file, int maxBytes, const BridgeReply& reply)
{
    const int64_t size = file.size;
    auto refuse = [&](const std::string& message) { reply.onError("FILE_TOO_LARGE", message); };
    if (size <= 0)
        return reply.onError("EMPTY_FILE", "Selected file is empty or unreadable.");
    if (size > std::numeric_limits<int>::max())
        return refuse(fmt::format("Selected file size {} exceeds single-response limit.", size));
    if (size > maxBytes)
        return refuse(fmt::format("Selected file size {} exceeds maxBytes {}.", size, maxBytes));
    // Even if the page allows more, one answer doesn't carry more than the largest chunk.
    if (size > LargestChunkSize)
        return refuse(
            fmt::format("File {} bytes too large for single-shot pickFile; use pickFileStart/pickFileChunk.", size));
    // Reads the file as a single chunk from 0 to its end. Read answers before it returns, so the
    // lambda may hold references to local values.
    Read(file, 0, int(size),
         {[&](const Json& chunk) {
              reply.onSuccess(BridgeRecord({{"fileName", file.fileName},
                                            {"mimeType", file.mimeType},
                                            {"size", size},
                                            {"contentBase64", chunk["contentBase64"]}}));
          },
          reply.onError});
}

void WebGameFilePicker::Open(PickSession session, const BridgeReply& reply)
{
    session.sessionId = NewUuidDigits();
    const Json answer = BridgeRecord({{"sessionId", session.sessionId},
                                      {"fileName", session.fileName},
                                      {"mimeType", session.mimeType},
                                      {"size", session.size},
                                      {"chunkSize", session.chunkSize}});
    // The move is only a cast until the assignment, so the id is still intact when it is used as
    // the key.
    sessions[session.sessionId] = std::move(session);
    reply.onSuccess(answer);
}

void WebGameFilePicker::PickFileChunk(const std::string& sessionId, int offset, int length,
                                      const BridgeReply& reply) const
{
    const auto found = sessions.find(sessionId);
    if (found == sessions.end())
        return reply.onError("INVALID_SESSION", "pickFile session was not found.");
    const PickSession& session = found->second;
    // With a chunk size of 1000, a length of 400 stays, while 0 and 5000 both give 1000.
    Read(session, offset, length >= 1 ? std::min(length, session.chunkSize) : session.chunkSize, reply);
}

void WebGameFilePicker::Read(const PickSession& session, int offset, int length, const BridgeReply& reply)
{
    if (offset < 0)
        return reply.onError("INVALID_REQUEST", "offset must be >= 0.");
    if (offset >= session.size)
        return reply.onError("INVALID_REQUEST",
                             fmt::format("offset {} is outside file size {}.", offset, session.size));
    // A copy that has disappeared gives empty text, and so ends in the error for an empty read.
    const Result<std::string> bytes =
        FileExists(session.path) ? ReadFileRange(session.path, offset, length) : std::string();
    if (!bytes) {
        LogWarning("[KtqBridge] pickFileChunk read failed: {}", bytes.Message());
        return reply.onError("READ_FAILED", bytes.Message());
    }
    if (bytes->empty())
        return reply.onError("READ_FAILED", "Failed to read selected file chunk.");
    // `length` is what was really read, so the page can add it to `offset` for its next request.
    // With a size of 1000, an offset of 800 and 200 bytes, the sum isn't less than 1000, so
    // `hasMore` is false. It is added in 64 bits and can't overflow.
    reply.onSuccess(BridgeRecord({{"sessionId", session.sessionId},
                                  {"fileName", session.fileName},
                                  {"mimeType", session.mimeType},
                                  {"offset", offset},
                                  {"length", int(bytes->size())},
                                  {"totalSize", session.size},
                                  {"contentBase64", EncodeBase64(*bytes)},
                                  {"hasMore", offset + int64_t(bytes->size()) < session.size}}));
}

void WebGameFilePicker::PickFileClose(const std::string& sessionId, const BridgeReply& reply)
{
    Close(sessionId);
    reply.onSuccess(BridgeRecord({{"sessionId", sessionId}, {"closed", true}}));
}

// Ignores unknown ids, so PickFileClose succeeds for them too. The extracted node keeps its key
// alive, to which Dispose passes a reference.
void WebGameFilePicker::Close(const std::string& sessionId)
{
    const auto session = sessions.extract(sessionId);
    if (session.empty())
        return;
    if (Outcome deleted = DeleteFile(session.mapped().path); !deleted)
        LogWarning("[KtqBridge] the copy of a picked file can't be deleted: {}", deleted.Message());
}

} // namespace rvx
