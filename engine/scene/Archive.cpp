/*
 * Opens, checks and writes zip archives with a manifest that names their files. OpenArchive reads
 * the manifest, holds each named file against the limits, unpacks all of them once to find damage,
 * and then hands the open zip to an ArchiveFiles, which unpacks files on request. Files that the
 * manifest doesn't name can't be reached through it. WriteArchive packs a folder under a temporary
 * name, puts the result through OpenArchive and moves it to its final path if that succeeds.
 */
#include "engine/scene/Archive.h"

#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Unicode.h"

#include <algorithm>
#include <fmt/format.h>
#include <mutex>
#include <zip.h>

namespace engine {

namespace {

constexpr ArchiveLimits Limits;
constexpr int Format = 1;

struct CloseZip {
    // Closes the zip without writing changes, so an early return from WriteArchive leaves no
    // half-written archive.
    void operator()(zip_t* zip) const { zip_discard(zip); }
    void operator()(zip_file_t* file) const { zip_fclose(file); }
};
using Zip = std::unique_ptr<zip_t, CloseZip>;

/// Returns true if all parts of the path are plain names, and if the path is neither too long nor too deep.
bool IsSafePath(std::string_view path)
{
    std::vector<std::string> pieces = Split(path, "/");
    return path.size() <= Limits.pathLength && pieces.size() <= Limits.depth &&
           std::ranges::all_of(pieces, [](const std::string& piece) { return IsPlainName(piece); });
}

struct Entry {
    zip_uint64_t index = 0;
    int64_t size = 0;
};

Result<Entry> FindEntry(zip_t* zip, const std::string& path)
{
    zip_int64_t index = zip_name_locate(zip, path.c_str(), ZIP_FL_ENC_GUESS);
    zip_stat_t about;
    // The fields of `about` count only if libzip flags them as valid. A file without a known size
    // is reported as missing.
    if (index < 0 || zip_stat_index(zip, zip_uint64_t(index), 0, &about) != 0 || !(about.valid & ZIP_STAT_SIZE))
        return Error{fmt::format("\"{}\" is missing", path)};
    // These are the two methods that AddFile writes.
    const bool isKnown = about.comp_method == ZIP_CM_STORE || about.comp_method == ZIP_CM_DEFLATE;
    if (!isKnown || about.encryption_method != ZIP_EM_NONE)
        return Error{fmt::format("\"{}\" uses a compression or encryption that isn't allowed", path)};
    // Compared as unsigned numbers, before the conversion to int64_t, so that a huge size can't
    // turn negative and pass.
    if (about.size > zip_uint64_t(Limits.fileBytes))
        return Error{fmt::format("\"{}\" is too large", path)};
    return Entry{zip_uint64_t(index), int64_t(about.size)};
}

/// Calls `take` with each piece of the file. Fails if the length differs from the one in the archive, or if the
/// checksum is wrong.
Outcome ReadEntry(zip_t* zip, const Entry& entry, const std::function<void(std::string_view)>& take)
{
    std::unique_ptr<zip_file_t, CloseZip> file(zip_fopen_index(zip, entry.index, 0));
    if (!file)
        return Error{zip_strerror(zip)};
    // One buffer of 64 KiB serves the whole file, so the memory needed here doesn't grow with the
    // file's size.
    std::vector<char> piece(1 << 16);
    int64_t left = entry.size;
    while (true) {
        zip_int64_t count = zip_fread(file.get(), piece.data(), piece.size());
        left -= count;
        // For a size of 100, a total of 120 bytes makes `left` -20 and fails before the surplus
        // piece is passed on; an end after 60 bytes leaves 40 and fails too.
        if (count < 0 || left < 0 || (count == 0 && left > 0))
            return Error{"the archive is damaged"};
        // Reading goes on until a call returns 0, even when `left` is already 0, because libzip
        // compares the checksum at the end of the data.
        if (count == 0)
            return Done{};
        take({piece.data(), size_t(count)});
    }
}

Result<std::string> ReadWhole(zip_t* zip, const Entry& entry)
{
    std::string bytes;
    Outcome read = ReadEntry(zip, entry, [&](std::string_view piece) { bytes += piece; });
    return read ? Result<std::string>(std::move(bytes)) : Error{read.Message()};
}

// Owns the open zip and unpacks a file anew for each Read. A path is first looked up in full, then
// as a bare file name, so "hero.png" also finds "art/hero.png".
class ArchiveFiles : public PackageFiles {
public:
    ArchiveFiles(Zip zip, std::map<std::string, Entry> entries) : zip(std::move(zip)), entries(std::move(entries))
    {
        // Needs `this->`, because the parameter of the same name has been moved from. The map is
        // sorted and try_emplace keeps the first entry, so with "art/a.png" and "ui/a.png", the
        // name "a.png" means the one in "art". A path without a slash is used whole, since npos +
        // 1 is 0.
        for (const auto& [path, entry] : this->entries)
            byLastName.try_emplace(path.substr(path.rfind('/') + 1), entry);
    }

    bool Has(const std::string& path) const override { return Find(path); }
    Result<std::string> Read(const std::string& path) const override
    {
        const Entry* entry = Find(path);
        if (!entry)
            return Error{fmt::format("the bundle has no \"{}\"", path)};
        // The search above needs no lock, because the maps don't change after the constructor.
        std::lock_guard guard(lock);
        return ReadWhole(zip.get(), *entry);
    }
    std::vector<std::string> List() const override
    {
        std::vector<std::string> names;
        // Gives the full paths in sorted order, without the short names that Find also accepts.
        for (const auto& [path, entry] : entries)
            names.push_back(path);
        return names;
    }

private:
    const Entry* Find(const std::string& path) const
    {
        for (const auto* known : {&entries, &byLastName})
            if (auto found = known->find(path); found != known->end())
                return &found->second;
        return nullptr;
    }

    mutable std::mutex lock; ///< a zip_t may only be used by one thread at a time
    Zip zip;
    std::map<std::string, Entry> entries, byLastName;
};

Result<Zip> OpenZip(const std::string& path)
{
    Result<int64_t> length = FileLength(path);
    if (!length)
        return Error{length.Message()};
    // The packed file alone must fit the limit for all files together. OpenArchive adds up the
    // unpacked sizes later, because a small archive can unpack to a large one.
    if (*length > Limits.allBytes)
        return Error{"the archive is too large"};
    Zip zip(zip_open(path.c_str(), ZIP_RDONLY, nullptr));
    if (!zip)
        return Error{"this is no zip archive"};
    return zip;
}

Result<Archive> ReadManifest(zip_t* zip)
{
    // 2 MiB. The size is tested before the text is unpacked, since ReadWhole holds all of it in
    // memory.
    constexpr int64_t MostBytes = 2 << 20;
    Result<Entry> entry = FindEntry(zip, ManifestName);
    if (!entry)
        return Error{entry.Message()};
    if (entry->size > MostBytes)
        return Error{"the manifest is too large"};
    Result<std::string> text = ReadWhole(zip, *entry);
    Result<Json> json = text ? Json::Parse(*text) : Error{text.Message()};
    if (!json)
        return Error{json.Message()};
    const Json& files = (*json)["files"];
    // `files` stays null until OpenArchive has checked every listed file.
    Archive archive{(*json)["name"].AsText(), {}, nullptr};
    if ((*json)["format"].AsInt() != Format || !IsPlainName(archive.name))
        return Error{"the manifest has no valid name, or an unknown format"};
    // Tested before the names are copied.
    if (files.Size() > Limits.files)
        return Error{"the manifest names too many files"};
    for (const Json& file : files)
        archive.names.push_back(file.AsText());
    return archive;
}

} // namespace

Result<Archive> OpenArchive(const std::string& path, const std::function<void(float)>& onProgress)
{
    Result<Zip> zip = OpenZip(path);
    Result<Archive> archive = zip ? ReadManifest(zip->get()) : Error{zip.Message()};
    if (!archive)
        return archive;
    std::map<std::string, Entry> entries;
    int64_t all = 0, checked = 0;
    // Looks at all names and sizes before anything is unpacked. This also gives the total that the
    // progress is measured against.
    for (const std::string& name : archive->names) {
        Result<Entry> entry =
            IsSafePath(name) ? FindEntry(zip->get(), name) : Error{"a file has a path that isn't allowed"};
        if (!entry)
            return Error{entry.Message()};
        all += entry->size;
        // The sum is tested after each file, and a single file is limited by FindEntry, so `all`
        // can't grow far past the limit or overflow.
        if (!entries.emplace(name, *entry).second || all > Limits.allBytes)
            return Error{"a file is listed twice, or the files are too large together"};
    }
    // The unpacked bytes are only counted, not kept; the point is to meet a wrong length or
    // checksum now and not in a later Read.
    for (const auto& [name, entry] : entries) {
        Outcome whole = ReadEntry(zip->get(), entry, [&](std::string_view piece) {
            checked += int64_t(piece.size());
            // With files of 300 and 100 bytes, the first one ends at 0.75. `all` isn't 0 here,
            // because a piece has at least one byte and belongs to a file whose size is in the
            // sum.
            if (onProgress)
                onProgress(float(checked) / float(all));
        });
        if (!whole)
            return Error{fmt::format("{}: {}", name, whole.Message())};
    }
    // The entries hold indices into this very zip, so both move into the same object.
    archive->files = std::make_unique<ArchiveFiles>(std::move(*zip), std::move(entries));
    return archive;
}

static Outcome AddFile(zip_t* zip, const std::string& name, zip_source_t* source, bool pack)
{
    // A source that couldn't be created takes the same way out as a failed zip_file_add.
    zip_int64_t index = source ? zip_file_add(zip, name.c_str(), source, ZIP_FL_ENC_UTF_8) : -1;
    if (index < 0)
        return Error{fmt::format("{}: {}", name, zip_strerror(zip))};
    zip_set_file_compression(zip, zip_uint64_t(index), pack ? ZIP_CM_DEFLATE : ZIP_CM_STORE, 0);
    // A fixed time, so that the same folder always gives the same bytes.
    zip_file_set_mtime(zip, zip_uint64_t(index), 0, 0);
    return Done{};
}

/// Returns true for files that should be compressed. Pictures and sounds already are.
static bool IsText(std::string_view name)
{
    constexpr std::string_view Extensions[] = {".template", ".asset", ".material", ".json", ".txt",
                                               ".csv",      ".xml",   ".html",     ".clip", ".lua"};
    // Upper and lower case differ: "A.JSON" is stored uncompressed, which takes more space but
    // reads the same.
    return std::ranges::any_of(Extensions, [&](std::string_view extension) { return name.ends_with(extension); });
}

Outcome WriteArchive(const std::string& folder, const std::string& name, const std::string& path)
{
    // The work is done beside the target, so a failure up to the final move leaves an older
    // archive at `path` untouched.
    const std::string temporary = path + ".part";
    (void)DeleteFile(temporary);
    (void)CreateFolder(path.substr(0, path.rfind('/') + 1));
    // ZIP_EXCL makes this fail if the file exists, which is why a leftover from an earlier run is
    // deleted first.
    Zip zip(zip_open(temporary.c_str(), ZIP_CREATE | ZIP_EXCL, nullptr));
    if (!zip)
        return Error{fmt::format("can't write {}", path)};
    std::unique_ptr<PackageFiles> files = FilesBelow(folder);
    Json manifest = Json::Object();
    manifest.Set("format", Format);
    manifest.Set("name", name);
    Json& list = manifest.Set("files", Json::List());
    for (const std::string& file : files->List()) {
        // Only refers to the file. libzip reads its contents in zip_close, so the folder must stay
        // as it is until then.
        zip_source_t* source = zip_source_file(zip.get(), (folder + "/" + file).c_str(), 0, -1);
        if (Outcome added = AddFile(zip.get(), file, source, IsText(file)); !added)
            return added;
        list.Add(file);
    }
    const std::string text = manifest.Write(2); // must exist until zip_close, which reads it
    // The manifest goes in last, when its list holds every file that was added.
    zip_source_t* source = zip_source_buffer(zip.get(), text.data(), text.size(), 0);
    if (Outcome added = AddFile(zip.get(), ManifestName, source, true); !added)
        return added;
    // If this fails, the zip is still owned by `zip`, which discards it on return.
    if (zip_close(zip.get()) != 0)
        return Error{fmt::format("can't write {}: {}", path, zip_strerror(zip.get()))};
    (void)zip.release(); // zip_close has freed it
    // Fail now if the archive exceeds a limit, not later when it is opened.
    if (Result<Archive> check = OpenArchive(temporary); !check) {
        (void)DeleteFile(temporary);
        return Error{check.Message()};
    }
    // `check` ended with the if statement, so the archive is closed again before it is moved.
    return MoveFile(temporary, path);
}

} // namespace engine
