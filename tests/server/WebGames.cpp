// Serves the web games of mods/webgames, the list of them, and the list of files of each game.
#include "engine/base/BuildFolders.h"
#include "engine/base/Files.h"
#include "engine/base/Hash.h"
#include "engine/base/Json.h"
#include "engine/base/Unicode.h"
#include "engine/scene/Package.h"
#include "tests/server/TestServer.h"

#include <httplib.h>

namespace test {

namespace {

// Serves the files of web games from the source folder, with a catalog and a generated file list
// for each game. AnswerCatalog fills this server's address into the stored catalog, AnswerPackage
// reads a game's files to list their sizes and hashes, and AnswerFile sends single files.
// Everything is read anew for each request, so an edited game needs no restart.
std::string FolderOf(const std::string& game) { return engine::SourceFolder() + "/mods/webgames/" + game; }

void AnswerCatalog(TestServer& server, const httplib::Request&, httplib::Response& answer)
{
    const engine::Result<std::string> catalog = engine::ReadFile(FolderOf("catalog.json"));
    if (catalog)
        answer.set_content(engine::Replace(*catalog, "{server}", server.Address()), "application/json");
    else
        answer.status = 404;
}

void AnswerPackage(TestServer&, const httplib::Request& asked, httplib::Response& answer)
{
    const std::string game = asked.matches[1];
    engine::Json package = engine::Json::Object();
    package.Set("gameId", game);
    package.Set("entry", "/index.html");
    engine::Json& files = package.Set("files", engine::Json::List());
    for (const std::string& name : engine::FilesBelow(FolderOf(game))->List()) {
        const std::string bytes = *engine::ReadFile(FolderOf(game) + "/" + name);
        engine::Json& file = files.Add(engine::Json::Object());
        file.Set("path", name);
        // A relative URL: seen from /webgames/kite/web-package.json, "js/app.js" means
        // /webgames/kite/js/app.js, which AnswerFile serves.
        file.Set("url", name);
        file.Set("sizeBytes", int64_t(bytes.size()));
        file.Set("sha256", engine::Sha256Hex(bytes));
    }
    answer.set_content(package.Write(), "application/json");
}

/// Returns the content type of a file. Browsers recognise pictures and sounds by themselves.
const char* TypeOf(const std::string& name)
{
    // An empty name stands for the game's folder, for which AnswerFile sends index.html.
    if (name.empty() || name.ends_with(".html"))
        return "text/html";
    if (name.ends_with(".js"))
        return "text/javascript";
    return name.ends_with(".css") ? "text/css" : "application/octet-stream";
}

void AnswerFile(TestServer&, const httplib::Request& asked, httplib::Response& answer)
{
    const std::string name = asked.matches[2];
    // The pattern (.*) accepts any name, also one with "..", so the path is built by JoinInside.
    // Its error is passed on as `file` and ends in 404.
    const engine::Result<std::string> path =
        engine::JoinInside(FolderOf(asked.matches[1]), name.empty() ? "index.html" : name);
    const engine::Result<std::string> file = path ? engine::ReadFile(*path) : path;
    if (file)
        answer.set_content(*file, TypeOf(name));
    else
        answer.status = 404;
}

// The order matters, as the first match wins: the last pattern also matches web-package.json and
// would look for it on disk.
const bool added = TestServer::Add(
    {
        {"GET", "/webgames/catalog\\.json", AnswerCatalog},
        {"GET", "/webgames/([a-z0-9-]+)/web-package\\.json", AnswerPackage},
        {"GET", "/webgames/([a-z0-9-]+)/(.*)", AnswerFile},
    },
    {
        {"WEBGCCU", "{server}/webgames/catalog.json"},
    });

} // namespace

} // namespace test
