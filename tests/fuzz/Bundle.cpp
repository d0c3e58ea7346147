// Fuzzes bundles. The first byte chooses whether the rest is the whole archive, or the manifest of a valid archive.
#include "engine/base/Files.h"
#include "engine/scene/Archive.h"

#include <unistd.h>
#include <zip.h>

using namespace engine;

static void WriteWithManifest(const std::string& path, std::string_view manifest)
{
    zip_t* zip = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    // Every entry gets the same bytes, and one name leads out of the folder. The archive doesn't
    // copy the bytes and reads them in zip_close, so they must live until then.
    for (const char* name : {ManifestName, "a", "b/c.txt", "../d"})
        zip_file_add(zip, name, zip_source_buffer(zip, manifest.data(), manifest.size(), 0), 0);
    // After a failed close the archive is still open and must be freed.
    if (zip_close(zip) != 0)
        zip_discard(zip);
}

static void WriteRaw(const std::string& path, std::string_view bytes)
{
    FILE* file = std::fopen(path.c_str(), "wb");
    std::fwrite(bytes.data(), 1, bytes.size(), file);
    std::fclose(file);
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    // The process id keeps fuzzers that run side by side from sharing a file.
    static const std::string path = "/dev/shm/rvx-fuzz-" + std::to_string(getpid());
    if (!size)
        return 0;
    std::string_view text(reinterpret_cast<const char*>(data + 1), size - 1);
    data[0] & 1 ? WriteWithManifest(path, text) : WriteRaw(path, text);
    Result<Archive> archive = OpenArchive(path);
    if (!archive)
        return 0;
    // Each listed name must be readable and must stay inside a folder it is joined to.
    for (const std::string& name : archive->files->List())
        if (!archive->files->Read(name) || !JoinInside("/x", name))
            std::abort();
    return 0;
}
