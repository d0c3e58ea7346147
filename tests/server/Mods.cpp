// Serves songs, a singer and looks that the game doesn't contain: the folders of mods/, the converted examples of
// tools/beatmaps, and the lists that name them.
#include "engine/base/BuildFolders.h"
#include "engine/base/Files.h"
#include "engine/base/Unicode.h"
#include "engine/scene/Archive.h"
#include "tests/server/TestServer.h"

#include <httplib.h>
#include <stdexcept>
#include <stdlib.h>

namespace test {

namespace {

template<class T> T ValueOrThrow(engine::Result<T> result)
{
    if (!result)
        throw std::runtime_error(result.Message());
    return std::move(*result);
}

struct TemporaryFolder {
    std::string path = "/tmp/rvx-lists-XXXXXX";
    TemporaryFolder()
    {
        if (!mkdtemp(path.data()))
            throw std::runtime_error("can't write to /tmp");
    }
    ~TemporaryFolder() { (void)engine::DeleteFolder(path); }
};

/// Adds the game's own songs, because a list from a server replaces the one that is delivered with the game.
std::string WithOwnSongs(const std::string& more)
{
    std::string songs = ValueOrThrow(engine::ReadFile(engine::ContentFolder() + "/SongData.asset"));
    songs = engine::Replace(songs, "[events/", "[/events/");
    return songs.insert(songs.rfind("\n    ]"), "\n" + more);
}

/// Packs a list anew for each request, because lists contain full addresses, and those of this server are only known
/// now.
std::string PackList(const TestServer& server, const std::string& name, const std::string& packed)
{
    const TemporaryFolder folder;
    const engine::Archive list = ValueOrThrow(engine::OpenArchive(packed));
    for (std::string file : list.names) {
        std::string bytes = ValueOrThrow(list.files->Read(file));
        if (file == "songs.txt") {
            file = "SongData.asset";
            bytes = WithOwnSongs(bytes);
        }
        if (file.ends_with(".asset"))
            bytes = engine::Replace(bytes, "{server}", server.Address());
        ValueOrThrow(engine::WriteFile(folder.path + "/" + name + "/" + file, bytes));
    }
    const std::string bundle = folder.path + "/bundle";
    ValueOrThrow(engine::WriteArchive(folder.path + "/" + name, name, bundle));
    return ValueOrThrow(engine::ReadFile(bundle));
}

/// Answers with a bundle. Prefers one from the server's own folder.
void AnswerBundle(TestServer& server, const httplib::Request& asked, httplib::Response& answer)
{
    const std::string name = asked.matches[1], build = engine::BuildFolder();
    std::string folder;
    for (const std::string& one : {build + "/beatmaps", build + "/mods", server.Folder()})
        if (!one.empty() && engine::FileExists(one + "/" + name + ".bundle"))
            folder = one;
    if (folder.empty()) {
        answer.status = 404;
        return;
    }
    const std::string file = folder + "/" + name + ".bundle";
    const bool isList = name == "songs" || name == "lists" || name == "turns";
    answer.set_content(isList ? PackList(server, name, file) : ValueOrThrow(engine::ReadFile(file)),
                       "application/octet-stream");
}

const bool added = TestServer::Add(
    {
        {"GET", "/(?:mods|backup)/([a-z0-9-]+)\\.bundle", AnswerBundle},
    },
    {
        {"SONGDTURL", "{server}/mods/songs.bundle"},
        {"SONGDTBURL", "{server}/backup/songs.bundle"},
        {"CHACU", "{server}/mods/lists.bundle"},
        {"HEACU", "{server}/mods/lists.bundle"},
        {"NOTCU", "{server}/mods/lists.bundle"},
        {"TOUEU", "{server}/mods/lists.bundle"},
        {"CBTCU", "{server}/mods/lists.bundle"},
        {"CDSGCU", "{server}/mods/lists.bundle"},
        {"CBTETCU", "{server}/mods/turns.bundle"},
    });

} // namespace

} // namespace test
