/*
 * Writes whole files and chunks into the game's folder. ReadWriting checks the request first; then
 * a job on a worker lets Writing::Bytes prepare the folder and convert the content, compares the
 * growth with the game's limit, and hands over to Finish. Finish writes while it holds the lock of
 * the path, and adds the new size and time to the answer. Content that is too large or finds no
 * room is refused before the file is touched.
 */
#include "engine/base/DiskUse.h"
#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "game/webgames/services/StorageWork.h"
#include "game/webgames/services/WebGameStorage.h"

#include <filesystem>
#include <fmt/format.h>

namespace rvx {

using namespace engine;

namespace {

BridgeFailure NotWritten(const std::string& reason) { return {"FILE_WRITE_FAILED", reason}; }

/// Returns an error if the game's folder would exceed its limit after it has grown by `growth` bytes.
Outcome CheckRoom(const std::string& root, int64_t growth)
{
    // A write that doesn't grow the files passes without measuring the folder, so a game at its
    // limit can still replace a file by a smaller one. With 456 bytes left, a growth of 456 passes
    // and 457 doesn't.
    if (growth <= 0 || growth <= WebGameStorage::mostBytes - DiskUseOf(root))
        return Done{};
    return Error{fmt::format("The game's files may have {} bytes in all.", WebGameStorage::mostBytes)};
}

/// Writes the bytes at `offset`. If it is 0, replaces the file. If it is negative, appends to the file, and sets
/// `offset` to the position where the bytes begin.
Outcome WritePiece(const std::string& path, int64_t& offset, const std::string& bytes)
{
    if (offset == 0)
        return WriteFile(path, bytes);
    if (offset > 0)
        return WriteFileAt(path, offset, bytes);
    // A missing file ends at 0, so the first append creates it. The caller must hold the lock of
    // the path, or another write could move the end before the bytes are appended.
    const Result<int64_t> end = FileExists(path) ? FileLength(path) : Result<int64_t>(0);
    if (!end)
        return Error{end.Message()};
    offset = *end;
    return AppendFile(path, bytes);
}

} // namespace

// A request that has passed ReadWriting. It owns its content, so it can be moved into the job, and
// the conversion happens there.
struct WebGameStorage::Writing {
    Place place;
    Json content;
    StorageEncoding encoding = StorageEncoding::Utf8;
    bool createDirectories = true;

    /// Creates the folder of the file if needed. Called before the content is checked, so the folder is also created
    /// for content that is refused.
    Outcome PrepareFolder() const
    {
        const std::string folder = std::filesystem::path(place.absolutePath).parent_path();
        if (FolderExists(folder))
            return Done{};
        if (!createDirectories)
            return Error{"The folder does not exist."};
        // A growth of 1 asks whether there is any room at all. The content is measured later, on
        // its own.
        const Outcome hasRoom = CheckRoom(place.root, 1);
        return hasRoom ? CreateFolder(folder) : hasRoom;
    }

    // Returns the bytes to store, or the failure that the page gets as it is.
    std::variant<std::string, BridgeFailure> Bytes() const
    {
        if (Outcome ready = PrepareFolder(); !ready)
            return NotWritten(ready.Message());
        // Lists and objects are accepted here and stored in their text form; only Base64 refuses
        // them.
        if (encoding == StorageEncoding::Utf8)
            return TextForm(content, 2);
        if (content.IsList() || content.IsObject())
            return NotWritten("Base64 content is a text.");
        if (std::optional<std::string> bytes = DecodeBase64(TextForm(content)))
            return std::move(*bytes);
        return BridgeFailure{"INVALID_CONTENT", "The content is not a valid Base64 text."};
    }
};

std::optional<WebGameStorage::Writing> WebGameStorage::ReadWriting(const Json& payload, const char* withoutContent,
                                                                   const BridgeReply& reply) const
{
    const std::optional<Place> place = TryResolvePath(payload, reply);
    if (!place)
        return {};
    // Only a missing key is refused. Empty content is valid and gives an empty file.
    if (!payload.Has("content")) {
        reply.onError("INVALID_REQUEST", withoutContent);
        return {};
    }
    const std::optional<StorageEncoding> encoding = ReadEncoding(payload, reply);
    if (!encoding)
        return {};
    return Writing{*place, payload["content"], *encoding, ReadBool(payload["createDirectories"]).value_or(true)};
}

/// Returns by how many bytes the game's files grow if `length` bytes are written at `offset`. If the offset is
/// negative, they are appended.
static int64_t GrowthOf(const std::string& path, int64_t offset, int64_t length)
{
    // so that a new file counts as growth even if it is empty
    const Result<int64_t> size = FileExists(path) ? FileLength(path) : -1;
    // For a new file this is -1, so an empty one grows by 0 + 0 + 1 = 1 and CheckRoom has to
    // measure the folder. A length that can't be read counts as 0.
    const int64_t before = size ? *size : 0;
    // Writing 100 bytes at 50 into a file of 120 grows it by 50 + 100 - 120 = 30. A write that
    // ends inside the file gives a negative number, which CheckRoom lets pass. The offset is
    // capped so that a huge one can't overflow the sum; it still exceeds the limit. An append
    // counts at least 1, because it may create the file.
    return offset < 0 ? std::max<int64_t>(1, length) : std::min(offset, WebGameStorage::mostBytes) + length - before;
}

/// Writes the file. Returns the answer for the page, or the reason why it wasn't written.
template<class Write>
static StorageResult Finish(const std::string& path, const Outcome& hasRoom, Json answer, Write write)
{
    if (!hasRoom)
        return NotWritten(hasRoom.Message());
    // Held until the return, so the size and time below are read before another holder of this
    // lock can change the file.
    const PathLock alone(path);
    // The callback gets the answer too, because a chunk learns its real offset only while writing.
    if (Outcome written = write(answer); !written)
        return NotWritten(written.Message());
    const Result<int64_t> size = FileLength(path);
    if (!size)
        return NotWritten(size.Message());
    answer.Set("size", *size);
    answer.Set("modifiedAtUtc", ModifiedAtUtc(path));
    return answer;
}

void WebGameStorage::WriteStorageFile(const Json& payload, const BridgeReply& reply) const
{
    std::optional<Writing> writing = ReadWriting(payload, "Storage write requires content.", reply);
    if (!writing)
        return;
    const bool append = ReadBool(payload["append"]).value_or(false);
    RunOnWorker(reply, [writing = std::move(*writing), append]() -> StorageResult {
        const auto converted = writing.Bytes();
        if (const auto* failure = std::get_if<BridgeFailure>(&converted))
            return *failure;
        const auto& bytes = std::get<std::string>(converted);
        const char* const what = writing.encoding == StorageEncoding::Base64 ? "Decoded content" : "Content";
        // The limit applies to the decoded bytes: a Base64 text of 5592408 characters can hold
        // 4194304 bytes and pass.
        if (bytes.size() > MaxTransferBytes)
            return BridgeFailure{"PAYLOAD_TOO_LARGE",
                                 fmt::format("{} {} bytes exceeds limit {}. Use writeStorageFileChunk instead.", what,
                                             bytes.size(), MaxTransferBytes)};
        const std::string& path = writing.place.absolutePath;
        const Json answer = BridgeRecord({{"path", writing.place.relativePath},
                                          {"encoding", NameOf(writing.encoding)},
                                          {"appended", append},
                                          {"writtenSize", int64_t(bytes.size())}});
        // GrowthOf takes -1 as an append and 0 as a replacement of the whole file.
        const Outcome hasRoom = CheckRoom(writing.place.root, GrowthOf(path, append ? -1 : 0, int64_t(bytes.size())));
        return Finish(path, hasRoom, answer,
                      [&](Json&) { return append ? AppendFile(path, bytes) : WriteFile(path, bytes); });
    });
}

void WebGameStorage::WriteStorageFileChunk(const Json& payload, const BridgeReply& reply) const
{
    std::optional<Writing> writing = ReadWriting(payload, "Chunk write requires content.", reply);
    if (!writing)
        return;
    // Without an offset, the chunk replaces the file, as with 0. Later chunks need their position,
    // or a negative offset to append.
    const int64_t wanted = ReadInt64(payload["offset"]).value_or(0);
    RunOnWorker(reply, [writing = std::move(*writing), wanted]() -> StorageResult {
        const auto converted = writing.Bytes();
        if (const auto* failure = std::get_if<BridgeFailure>(&converted))
            return *failure;
        const auto& bytes = std::get<std::string>(converted);
        if (bytes.size() > MaxTransferBytes)
            return BridgeFailure{"PAYLOAD_TOO_LARGE",
                                 fmt::format("Chunk size {} bytes exceeds limit {}.", bytes.size(), MaxTransferBytes)};
        const std::string& path = writing.place.absolutePath;
        // This offset is provisional and is replaced once the chunk is written.
        const Json answer = BridgeRecord(
            {{"path", writing.place.relativePath}, {"offset", wanted}, {"writtenSize", int(bytes.size())}});
        const Outcome hasRoom = CheckRoom(writing.place.root, GrowthOf(path, wanted, int64_t(bytes.size())));
        return Finish(path, hasRoom, answer, [&](Json& written) {
            // A copy, because WritePiece changes it for appends: -1 on a file of 300 bytes is
            // answered as 300.
            int64_t offset = wanted;
            Outcome outcome = WritePiece(path, offset, bytes);
            written.Set("offset", offset);
            return outcome;
        });
    });
}

} // namespace rvx
