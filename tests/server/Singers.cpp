// Serves singers that players have made of GIF files. Each has a folder in tests/server/singers/.
#include "engine/base/BuildFolders.h"
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Unicode.h"
#include "tests/server/TestServer.h"

#include <httplib.h>

namespace test {

static std::string Folder() { return engine::SourceFolder() + "/tests/server/singers/"; }

static void AnswerPicture(TestServer&, const httplib::Request& asked, httplib::Response& answer)
{
    const engine::Result<std::string> picture = engine::ReadFile(Folder() + asked.matches[1].str());
    if (picture)
        answer.set_content(*picture, "application/octet-stream");
    else
        answer.status = 404;
}

/// Answers with the list of singers. Each entry contains the singer's record as text.
static void AnswerList(TestServer& server, const httplib::Request&, httplib::Response& answer)
{
    engine::Json list = engine::Json::Object();
    engine::Json& data = list.Set("data", engine::Json::List());
    for (const std::string& id : engine::ListFolders(Folder())) {
        const engine::Result<std::string> record = engine::ReadFile(Folder() + id + "/singer.json");
        engine::Json& entry = data.Add(engine::Json::Object());
        entry.Set("ID", id);
        entry.Set("Name", engine::Json::Parse(record ? *record : "{}")->operator[]("name").AsText());
        entry.Set("Creator", "Mika");
        entry.Set("GF Only", "0");
        entry.Set("Data", engine::Replace(record ? *record : "{}", "{server}", server.Address()));
    }
    answer.set_content(list.Write(4), "application/json");
}

static const bool added = TestServer::Add(
    {
        {"GET", "/singers/([a-z-]+/[A-Za-z0-9]+\\.(?:gif|png))", AnswerPicture},
        {"GET", "/singers\\.json", AnswerList},
    },
    {{"CCHARACU", "{server}/singers.json"}});

} // namespace test
