// Serves singers that players have made of GIF files. Each has a folder in tests/server/singers/.
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Unicode.h"
#include "tests/server/TestServer.h"

#include <httplib.h>

namespace test {

static void AnswerPicture(TestServer& server, const httplib::Request& asked, httplib::Response& answer)
{
    const engine::Result<std::string> picture = engine::ReadFile(server.SingersFolder() + "/" + asked.matches[1].str());
    if (picture)
        answer.set_content(*picture, "application/octet-stream");
    else
        answer.status = 404;
}

/// Answers with the list of singers. Each entry contains the singer's record as text. Logs broken records and leaves
/// them out.
static void AnswerList(TestServer& server, const httplib::Request&, httplib::Response& answer)
{
    engine::Json list = engine::Json::Object();
    engine::Json& data = list.Set("data", engine::Json::List());
    for (const std::string& id : engine::ListFolders(server.SingersFolder())) {
        const std::string file = server.SingersFolder() + "/" + id + "/singer.json";
        const engine::Result<std::string> record = engine::ReadTextFile(file);
        const engine::Result<engine::Json> json =
            record ? engine::Json::Parse(*record) : engine::Error{record.Message()};
        if (!json) {
            engine::LogError("{}: {}", file, json.Message());
            continue;
        }
        engine::Json& entry = data.Add(engine::Json::Object());
        entry.Set("ID", id);
        entry.Set("Name", (*json)["name"].AsText());
        entry.Set("Creator", "Mika");
        entry.Set("GF Only", "0");
        entry.Set("Data", engine::Replace(*record, "{server}", server.Address()));
    }
    answer.set_content(list.Write(4), "application/json");
}

static const bool added = TestServer::Add(
    {
        {"GET", "/singers/([\\w-]+/[\\w-]+\\.(?:gif|png))", AnswerPicture},
        {"GET", "/singers\\.json", AnswerList},
    },
    {{"CCHARACU", "{server}/singers.json"}});

} // namespace test
