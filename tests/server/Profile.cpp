// Stores what the server knows about a player in "profiles.json" of its folder: backups, mail addresses and feedback.
// Also answers the question for the player's country.
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "tests/server/TestServer.h"

#include <httplib.h>
#include <mutex>

namespace test {

namespace {

using engine::Json;
using httplib::Request;
using httplib::Response;

// Answers JSON requests about backups, supporters and feedback from a single file. WithToken
// parses the body and checks the token before it calls a handler. The handler creates a Profiles,
// which takes the lock and reads the file, and those that change something call Save before they
// answer. Nothing stays in memory between requests, so a change that isn't saved is lost when the
// Profiles ends.
constexpr const char* SupportKey = "3f0c9a52-6d1e-4b87-9e24-a85b17c6d0f3";
constexpr const char* BackupKey = "91b4e7d8-02ac-4f35-b6c1-5d70fe9832aa";

// Shared by all servers of the process, because two of them may use the same folder and so the
// same file.
std::mutex lock;

// Keeps the lock for its whole life, so that reading, changing and saving are one step for other
// requests. A handler must not create a second one while the first lives, since std::mutex isn't
// recursive.
class Profiles {
public:
    explicit Profiles(TestServer& server) : guard(lock), file(server.Folder() + "/profiles.json")
    {
        // A missing file counts as "{}". Text that can't be parsed leaves `all` as the empty
        // object, and the next Save then replaces the file.
        const auto text = engine::ReadTextFile(file);
        if (auto parsed = Json::Parse(text ? *text : "{}"))
            all = std::move(*parsed);
    }
    /// Returns the object with this name. Creates an empty one if there is none.
    Json& operator[](const std::string& name)
    {
        return all.Has(name) ? *all.Find(name) : all.Set(name, Json::Object());
    }
    void Save()
    {
        // The exception skips the handler's success answer, and httplib turns it into status 500.
        if (auto written = engine::WriteFile(file, all.Write(4)); !written)
            throw std::runtime_error(written.Message());
    }

private:
    // Must stay the first member: it is then locked before the file is read, and released after
    // the others are destroyed.
    std::lock_guard<std::mutex> guard;
    std::string file;
    Json all = Json::Object();
};

void Answer(Response& answer, std::initializer_list<std::pair<const char*, Json>> fields)
{
    Json body = Json::Object();
    for (const auto& [name, value] : fields)
        body.Set(name, value);
    answer.set_content(body.Write(), "application/json");
}

/// Refuses requests without the right token, and those whose body isn't JSON.
template<class F> auto WithToken(const char* token, F answerAllowed)
{
    return [token, answerAllowed](TestServer& server, const Request& asked, Response& answer) {
        const auto body = Json::Parse(asked.body.empty() ? "{}" : asked.body);
        if (asked.get_header_value("cloudToken") == token && body)
            return answerAllowed(server, asked, *body, answer);
        // A body that isn't JSON gives 400 even if the token is wrong too; 403 means that only the
        // token failed. An empty body counts as "{}", so GET requests get past the parser.
        answer.status = body ? 403 : 400;
        Answer(answer, {{"success", false}, {"message", "Not for you"}});
    };
}

// Backups

void TakeBackup(TestServer& server, const Request&, const Json& body, Response& answer)
{
    Profiles profiles(server);
    // The prefix keeps backups apart from the "device ..." objects and from "feedback" in the same
    // file. Entries are stored whole under their own key, so GiveBackup can return them without
    // knowing the keys.
    Json& kept = profiles["backup " + body["backupDataId"].AsText()];
    for (const Json& entry : body["backupDatas"])
        kept.Set(entry["key"].AsText(), entry);
    profiles.Save();
    Answer(answer, {{"success", true}});
}

void GiveBackup(TestServer& server, const Request& asked, const Json&, Response& answer)
{
    Json entries = Json::List();
    // An unknown ID gives a new empty object and so an empty list. As nothing is saved here, that
    // object doesn't reach the file.
    Profiles profiles(server);
    for (const Json& entry : profiles["backup " + asked.get_param_value("backupDataId")])
        entries.Add(entry);
    Answer(answer, {{"backupDatas", entries}});
}

// Supporters

std::string PersonOf(const std::string& deviceId) { return "device " + deviceId; }

void Follow(TestServer& server, const Request&, const Json& body, Response& answer)
{
    Profiles profiles(server);
    Json& person = profiles[PersonOf(body["deviceId"].AsText())];
    person.Set("email", body["email"]);
    person.Set("subscribed", true);
    profiles.Save();
    Answer(answer, {{"success", true}, {"subscribed", true}});
}

// Both handlers change only this field, so a mail address that Follow has stored survives
// unsubscribing.
template<bool isSubscribed> void SetSubscribed(TestServer& server, const Request&, const Json& body, Response& answer)
{
    Profiles profiles(server);
    profiles[PersonOf(body["deviceId"].AsText())].Set("subscribed", isSubscribed);
    profiles.Save();
    Answer(answer, {{"success", true}});
}

void TellPerson(TestServer& server, const Request& asked, const Json&, Response& answer)
{
    Profiles profiles(server);
    const Json& person = profiles[PersonOf(asked.get_param_value("deviceId"))];
    Answer(answer, {{"email", person["email"].AsText()}, {"subscribed", person["subscribed"].AsBool()}});
}

void TakeFeedback(TestServer& server, const Request&, const Json& body, Response& answer)
{
    constexpr size_t Most = 1000;
    const Json& feedback = body["feedback"];
    // Counts bytes, not letters: 1000 pass, 1001 don't. The check comes before Profiles, so
    // refused feedback neither waits for the lock nor touches the file.
    if (feedback["content"].AsText().size() > Most)
        return Answer(answer, {{"success", false}, {"message", "Please say it in fewer words."}});
    Profiles profiles(server);
    Json& all = profiles["feedback"];
    // With two entries stored, the next gets "3". This stays unique because the lock is held and
    // entries are never removed.
    const std::string id = std::to_string(all.Size() + 1);
    all.Set(id, feedback);
    profiles.Save();
    Answer(answer, {{"success", true}, {"id", id}, {"message", ""}});
}

// The keys published here are the constants that WithToken compares, so the configuration and the
// check can't differ.
const bool added = TestServer::Add(
    {
        {"POST", "/clientData/backup", WithToken(BackupKey, TakeBackup)},
        {"GET", "/clientData/restore", WithToken(BackupKey, GiveBackup)},
        {"POST", "/supporter/follow-us", WithToken(SupportKey, Follow)},
        {"POST", "/supporter/subscribe", WithToken(SupportKey, SetSubscribed<true>)},
        {"POST", "/supporter/unsubscribe", WithToken(SupportKey, SetSubscribed<false>)},
        {"GET", "/supporter/user-information", WithToken(SupportKey, TellPerson)},
        {"POST", "/supporter/feedback", WithToken(SupportKey, TakeFeedback)},
        {"GET", "/country/json",
         [](TestServer&, const Request&, Response& answer) {
             Answer(answer, {{"status", "success"}, {"countryCode", "VN"}});
         }},
    },
    {
        {"ISCLLAPI", "1"},
        {"BACKUPURL", "{server}/clientData"},
        {"BACKUPKEY", BackupKey},
        {"SUPPORTURL", "{server}/supporter"},
        {"SUPPORTKEY", SupportKey},
        {"GEOCU", "{server}/country"},
    });

} // namespace

} // namespace test
