/// Packs a folder of templates, data assets, art and audio into a bundle. Usage: bundle NAME FOLDER FILE
#include "engine/base/Files.h"
#include "engine/scene/Archive.h"
#include "tools/bundle/Check.h"
#include "tools/bundle/Drawings.h"

#include <cstdio>
#include <stdexcept>
#include <stdlib.h>

namespace fs = std::filesystem;
using namespace engine;

namespace {

// Owns a new folder under /tmp and deletes it with everything in it when it goes out of scope.
struct TemporaryFolder {
    std::string path = "/tmp/rvx-bundle-XXXXXX";
    TemporaryFolder()
    {
        // mkdtemp replaces the six X in the string itself, so afterwards path is the name of the
        // real folder.
        if (!mkdtemp(path.data()))
            throw std::runtime_error("can't write to /tmp");
    }
    ~TemporaryFolder() { (void)DeleteFolder(path); }
};

/// Copies the folder to `output` as it will be packed: renders the drawings, and copies all other files.
void Prepare(const std::string& folder, const std::string& output)
{
    for (const std::string& name : FilesBelow(folder)->List()) {
        const fs::path from = fs::path(folder) / name, to = fs::path(output) / name;
        if (from.extension() == ".svg") {
            try {
                // Gets the root folder too, because the output's place is the drawing's place
                // relative to it.
                RenderDrawing(folder, from, output);
            } catch (const std::exception& error) {
                // Adds the name of the drawing, since a folder may have many.
                throw std::runtime_error(name + ": " + error.what());
            }
        } else {
            fs::create_directories(to.parent_path());
            fs::copy_file(from, to);
        }
    }
    // Has to go before packing, so that it isn't in the folder that WriteArchive is given.
    fs::remove_all(fs::path(output) / ".rendered");
}

} // namespace

// Prepares a copy, packs it and then checks the packed file, so the check sees what would be
// published. Returns 2 for wrong usage and 1 for other failures.
int main(int count, char** arguments)
try {
    if (count != 4) {
        std::fprintf(stderr, "usage: bundle NAME FOLDER FILE\n");
        return 2;
    }
    const std::string name = arguments[1], folder = arguments[2], file = fs::absolute(arguments[3]).string();
    if (!FolderExists(folder))
        throw std::runtime_error("there is no folder " + folder);
    // Declared inside the try block, so the folder is deleted before the handler prints an error.
    TemporaryFolder prepared;
    fs::create_directories(prepared.path + "/.rendered");
    Prepare(folder, prepared.path);
    if (Outcome written = WriteArchive(prepared.path, name, file); !written)
        throw std::runtime_error(written.Message());
    // The archive already exists at this point, so it is deleted if the check finds errors.
    if (!CheckBundle(file)) {
        (void)DeleteFile(file);
        throw std::runtime_error("no bundle was made, because of the errors above");
    }
    std::printf("%s: %lld bytes\n", file.c_str(), static_cast<long long>(*FileLength(file)));
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "bundle: %s\n", error.what());
    return 1;
}
