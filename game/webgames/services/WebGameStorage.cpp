/*
 * Answers a page's requests to read, query, delete and export files in the active game's folder.
 * SetActiveGame picks that folder, and each request resolves its path against it before any work
 * starts, answering a bad path at once. The rest runs in a job given to RunOnWorker, which returns
 * either the record for the page or a BridgeFailure. Jobs hold copies of the resolved place, so a
 * later SetActiveGame doesn't redirect requests that have already begun.
 */
#include "game/webgames/services/WebGameStorage.h"

#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "engine/base/Log.h"
#include "engine/base/Unicode.h"
#include "game/webgames/services/StorageWork.h"

#include <filesystem>
#include <fmt/format.h>

namespace rvx {

using namespace engine;

namespace {

const char* const ReadFailed = "FILE_READ_FAILED";

/// Converts an id to the name of a folder.
std::string SanitizeFolderName(const std::string& id)
{
    // Blanks around an id don't count, here or in the owner note, so " a " and "a" are the same
    // game.
    const std::string trimmed = Trim(id);
    std::string name;
    for (size_t at = 0; at < trimmed.size();) {
        // NextCharacter moves `at` forward, which is why the loop has no step of its own. Dots and
        // slashes end up as underscores, so an id such as "../x" becomes "___x" and can't name
        // another folder.
        const char32_t letter = NextCharacter(trimmed, at);
        if (letter > 0xFFFF)
            name += "__"; // like phones, which count it as two letters
        else if (letter == '-' || IsLetterOrDigit(letter))
            AppendCharacter(name, letter);
        else
            name += '_';
    }
    // Only an id that is empty or consists of blanks gets here without a name.
    return name.empty() ? "default" : name;
}

// Ends with a slash, because callers append names directly.
std::string RootOfAll() { return GetFolders().persistent + "/web-game-storage/"; }

/// Returns the name of the game's folder. SanitizeFolderName returns the same name for ids that differ only in
/// punctuation. This name belongs to the first of these games, whose saves are already there; the others get names of
/// their own.
std::string FolderNameOf(const std::string& id)
{
    // The note lies beside the folder and not in it. A sanitized name contains no dot, so
    // "a_b.owner" can't be the folder of another game.
    const std::string name = SanitizeFolderName(id), note = RootOfAll() + name + ".owner";
    // Without a note, the asking game counts as the owner and claims the name below.
    const Result<std::string> owner = FileExists(note) ? ReadFile(note) : Trim(id);
    // If "a.b" has claimed "a_b", the id "a b" gets "a_b-" and its hash. The hash depends only on
    // the id, so the game finds the same folder at every start.
    if (owner && *owner != Trim(id))
        return name + "-" + Sha1Hex(Trim(id));
    // An existing note is never rewritten. If a new one can't be stored, the game still gets the
    // name, and the next call tries again.
    if (const Outcome noted = FileExists(note) ? Done{} : WriteFile(note, Trim(id)); !noted)
        LogWarning("Can't store which game owns the folder {}: {}", name, noted.Message());
    return name;
}

BridgeFailure Missing(const std::string& path) { return {"FILE_NOT_FOUND", "Storage file does not exist: " + path}; }

/// Damaged characters become U+FFFD, including those that are cut at the border of a chunk.
std::string ToContent(const std::string& bytes, StorageEncoding encoding)
{
    // Base64 keeps each byte, so chunks of it can be decoded and joined exactly, even where a
    // border cuts a character.
    if (encoding == StorageEncoding::Base64)
        return EncodeBase64(bytes);
    std::string text;
    for (size_t at = 0; at < bytes.size();)
        AppendCharacter(text, NextCharacter(bytes, at));
    return text;
}

} // namespace

// FolderNameOf may read or write the owner note, so this is done once per game and the requests
// only use the stored name.
void WebGameStorage::SetActiveGame(const WebGameEntry* entry) { gameFolder = FolderNameOf(entry ? entry->gameId : ""); }

std::optional<WebGameStorage::Place> WebGameStorage::TryResolvePath(const Json& payload, const BridgeReply& reply) const
{
    const std::string path = ReadText(payload["path"]).value_or("");
    // Trimmed only for this test. A path with blanks around it is used as it is.
    if (Trim(path).empty()) {
        reply.onError("INVALID_REQUEST", "Storage path is required.");
        return {};
    }
    if (path.find('\0') != std::string::npos) { // the system would read only the part before it
        reply.onError("INVALID_PATH", "Storage path contains a null character.");
        return {};
    }
    // Normalizing works on the text alone, so it also suits files that don't exist yet.
    // "a/../b.txt" becomes "b.txt" in the game's folder, while "../x" ends up beside that folder
    // and is refused.
    const std::filesystem::path root = RootOfAll() + gameFolder;
    // an absolute path replaces the root, and is refused below
    const std::string whole = (root / path).lexically_normal();
    // The last two comparisons let through a path that means the game's folder itself, such as
    // ".", which normalizes to the root with a slash at the end.
    if (!IsInside(root.string(), whole) && whole != root && whole != root.string() + "/") {
        reply.onError("INVALID_PATH", "Storage path escapes persistentDataPath.");
        return {};
    }
    return Place{path, whole, root};
}

std::optional<WebGameStorage::Place> WebGameStorage::FindFile(const Json& payload, const BridgeReply& reply) const
{
    const std::optional<Place> place = TryResolvePath(payload, reply);
    // Also returns an empty place, for which TryResolvePath has already answered, so the page
    // doesn't get a second error.
    if (!place || FileExists(place->absolutePath))
        return place;
    const BridgeFailure missing = Missing(place->relativePath);
    reply.onError(missing.code, missing.message);
    return {};
}

void WebGameStorage::ReadStorageFile(const Json& payload, const BridgeReply& reply) const
{
    const std::optional<Place> place = FindFile(payload, reply);
    const std::optional<StorageEncoding> encoding = place ? ReadEncoding(payload, reply) : std::nullopt;
    // Whichever step failed has already sent its error. An encoding therefore also proves that
    // there is a place.
    if (!encoding)
        return;
    // The job captures values, and neither `payload` nor `this`, because it can run after this
    // method has returned.
    RunOnWorker(reply, [place = *place, encoding = *encoding]() -> StorageResult {
        const Result<int64_t> size = FileLength(place.absolutePath);
        if (!size)
            return BridgeFailure{ReadFailed, size.Message()};
        // Tested before reading, so a large file isn't loaded just to be refused. Exactly 4194304
        // bytes still pass.
        if (*size > MaxTransferBytes)
            return BridgeFailure{"FILE_TOO_LARGE",
                                 fmt::format("File size {} bytes exceeds limit {}. Use readStorageFileChunk instead.",
                                             *size, MaxTransferBytes)};
        // Taken before the bytes. If the file changes in between, the page gets new content with
        // an old time and can notice the change later; the other order would hide it.
        const std::string modifiedAtUtc = ModifiedAtUtc(place.absolutePath);
        const Result<std::string> bytes = ReadFile(place.absolutePath);
        if (!bytes)
            return BridgeFailure{ReadFailed, bytes.Message()};
        // The answer's size counts the stored bytes, not the characters of the content: 3 bytes
        // make 4 characters of Base64.
        const std::string content =
            ToContent(encoding == StorageEncoding::Utf8 ? DecodeText(*bytes) : *bytes, encoding);
        return BridgeRecord({{"path", place.relativePath},
                             {"encoding", NameOf(encoding)},
                             {"content", content},
                             {"size", *size},
                             {"modifiedAtUtc", modifiedAtUtc}});
    });
}

void WebGameStorage::ReadStorageFileChunk(const Json& payload, const BridgeReply& reply) const
{
    const std::optional<Place> place = FindFile(payload, reply);
    const std::optional<StorageEncoding> encoding = place ? ReadEncoding(payload, reply) : std::nullopt;
    if (!encoding)
        return;
    const int64_t offset = ReadInt64(payload["offset"]).value_or(0);
    const int wanted = ReadInt(payload["length"]).value_or(DefaultChunkLength);
    if (offset < 0)
        return reply.onError("INVALID_REQUEST", "Chunk offset must be >= 0.");
    if (wanted < 1 || wanted > MaxTransferBytes)
        return reply.onError("INVALID_REQUEST",
                             fmt::format("Chunk length must be between 1 and {}.", MaxTransferBytes));
    RunOnWorker(reply, [place = *place, encoding = *encoding, offset, wanted]() -> StorageResult {
        const Result<int64_t> totalSize = FileLength(place.absolutePath);
        if (!totalSize)
            return BridgeFailure{ReadFailed, totalSize.Message()};
        // An offset at or behind the end isn't an error but gives an empty chunk.
        const Result<std::string> bytes =
            offset < *totalSize ? ReadFileRange(place.absolutePath, offset, wanted) : std::string();
        if (!bytes)
            return BridgeFailure{ReadFailed, bytes.Message()};
        // The length counts bytes of the file, so the next offset is offset plus length. With
        // 1000000 bytes and the default length, the first chunk has 524288 bytes and more follow;
        // the second has 475712 and reaches the end.
        return BridgeRecord({{"path", place.relativePath},
                             {"offset", offset},
                             {"length", int(bytes->size())},
                             {"totalSize", *totalSize},
                             {"encoding", NameOf(encoding)},
                             {"content", ToContent(*bytes, encoding)},
                             {"hasMore", offset < *totalSize && offset + int64_t(bytes->size()) < *totalSize}});
    });
}

void WebGameStorage::QueryStorageFile(const Json& payload, const BridgeReply& reply) const
{
    // Doesn't use FindFile, because a missing file is a regular answer here.
    const std::optional<Place> place = TryResolvePath(payload, reply);
    if (!place)
        return;
    RunOnWorker(reply, [place = *place]() -> StorageResult {
        if (!FileExists(place.absolutePath))
            return BridgeRecord({{"path", place.relativePath}, {"exists", false}});
        const Result<int64_t> size = FileLength(place.absolutePath);
        if (!size)
            return BridgeFailure{"QUERY_FAILED", size.Message()};
        return BridgeRecord({{"path", place.relativePath},
                             {"exists", true},
                             {"size", *size},
                             {"modifiedAtUtc", ModifiedAtUtc(place.absolutePath)}});
    });
}

void WebGameStorage::DeleteStorageFile(const Json& payload, const BridgeReply& reply) const
{
    const std::optional<Place> place = TryResolvePath(payload, reply);
    if (!place)
        return;
    RunOnWorker(reply, [place = *place]() -> StorageResult {
        // Asked once, so that the answer matches what was done. Deleting a missing file succeeds
        // with `deleted` false.
        const bool exists = FileExists(place.absolutePath);
        if (Outcome deleted = exists ? DeleteFile(place.absolutePath) : Done{}; !deleted)
            return BridgeFailure{"FILE_DELETE_FAILED", deleted.Message()};
        return BridgeRecord({{"path", place.relativePath}, {"deleted", exists}});
    });
}

void WebGameStorage::ReadFileForExport(const Json& payload, int64_t maxBytes, ExportReply onSuccess,
                                       const BridgeReply& reply) const
{
    const std::optional<Place> place = TryResolvePath(payload, reply);
    if (!place)
        return;
    // Carries the bytes past the Json answer: the job fills the string, then the success callback
    // moves it out.
    auto bytes = std::make_shared<std::string>();
    const BridgeReply read{[path = place->relativePath, bytes, onSuccess = std::move(onSuccess)](const Json&) {
                               onSuccess(path, std::move(*bytes));
                           },
                           reply.onError};
    RunOnWorker(read, [place = *place, maxBytes, bytes]() -> StorageResult {
        if (!FileExists(place.absolutePath))
            return Missing(place.relativePath);
        const Result<int64_t> size = FileLength(place.absolutePath);
        if (size && *size > maxBytes)
            return BridgeFailure{"FILE_TOO_LARGE",
                                 fmt::format("File size {} bytes exceeds native export limit {}.", *size, maxBytes)};
        Result<std::string> content = ReadFile(place.absolutePath);
        if (!content)
            return BridgeFailure{ReadFailed, content.Message()};
        *bytes = std::move(*content);
        // The success callback ignores this value. It only says that `bytes` is filled.
        return Json();
    });
}

} // namespace rvx
