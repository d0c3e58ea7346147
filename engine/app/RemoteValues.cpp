/*
 * Serves configuration texts from a delivered file, overridden by a server's answer or, without a
 * valid one, by the last stored answer. Loading advances by polling: IsReady, which Value also
 * calls, checks whether the file and then the request is finished, and merges what has arrived.
 * Until both are settled, no key has a value. Const methods change this state without a lock, so
 * one thread should do all the polling.
 */
#include "engine/app/RemoteValues.h"

#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Workers.h"
#include "engine/net/Http.h"
#include "engine/object/Time.h"
#include "engine/scene/Resources.h"

#include <cstdlib>
#include <fmt/format.h>

namespace engine {

namespace {

class NotStarted : public RemoteValues {
public:
    bool IsReady() const override { return false; }
    std::optional<std::string> Value(std::string_view) const override { return {}; }
};

constexpr const char* ServerKey = "SERVER";
constexpr std::string_view Path = "config/remote";

Result<Json> ParseValues(std::string_view text)
{
    Result<Json> values = Json::Parse(text);
    if (values && !values->IsObject())
        return Error{"this is no JSON object"};
    return values;
}

// The last valid answer of the server is stored together with the server's address. Its values remain in use while the
// server can't be reached.

std::string MemoryFile() { return GetFolders().settings + "/server-values.json"; }

// The address replaces any SERVER value in the stored copy, because Recall accepts an answer only
// if its SERVER equals the server asked now.
void Remember(Json values, const std::string& server)
{
    values.Set(ServerKey, server);
    RunInBackground([file = MemoryFile(), text = values.Write()]() -> Outcome {
        Outcome written = WriteFile(file, text);
        if (!written)
            LogWarning("The server's configuration: {}", written.Message());
        return written;
    });
}

/// Returns the stored answer of this server, or an empty object if there is none.
Json Recall(const std::string& server)
{
    Result<std::string> text = ReadTextFile(MemoryFile());
    Result<Json> values = text ? ParseValues(*text) : Error{text.Message()};
    // A missing file, damaged text and the answer of another server all end as an empty object, so
    // that merging it changes nothing.
    return values && (*values)[ServerKey].AsText() == server ? std::move(*values) : Json::Object();
}

class DeliveredValues : public RemoteValues {
public:
    explicit DeliveredValues(bool asksServer) : asksServer(asksServer) {}

    bool IsReady() const override
    {
        // Both steps can happen in one call, and their order matters: ReadFile clears file and may
        // set answer. Once both are null, the values are final.
        if (file && file->IsDone())
            ReadFile();
        if (answer && (answer->IsDone() || Time::RealNow() > patienceEnds))
            ReadAnswer();
        return !file && !answer;
    }
    std::optional<std::string> Value(std::string_view key) const override
    {
        const Json& value = IsReady() ? values[key] : Json();
        if (value.IsObject() || value.IsList())
            return value.Write();
        return value ? std::optional(value.AsText()) : std::nullopt;
    }
    bool IsServerSilent() const override { return isSilent; }

private:
    /// Reads the delivered values, then asks the server. A damaged file counts as empty, so that callers use their
    /// built-in values.
    void ReadFile() const
    {
        std::shared_ptr<TextAsset> text = std::exchange(file, nullptr)->Get();
        Result<Json> parsed = text ? ParseValues(text->text) : Error{"the file is missing"};
        values = parsed ? std::move(*parsed) : Json::Object();
        if (!parsed)
            LogError("{}: {}", Path, parsed.Message());
        // Set before the server is asked, so that the variable wins over the file. If it exists
        // but is empty, no server is asked.
        if (const char* chosen = std::getenv("RVX_SERVER"))
            values.Set(ServerKey, chosen);
        AskServer(values[ServerKey].AsText());
    }

    void AskServer(const std::string& server) const
    {
        constexpr double Patience = 5;
        if (server.empty() || !asksServer)
            return;
        // Counted from the time at which the file was read: if that is 2 s, the first poll after 7
        // s gives up.
        patienceEnds = Time::RealNow() + Patience;
        answer = SendHttp({.url = fmt::format("{}/{}.json", server, Path), .mostBytes = 1 << 20});
    }

    /// Adds the server's values to the delivered ones, which they override. If there is no valid answer, takes the last
    /// one that was stored.
    void ReadAnswer() const
    {
        HttpCallRef call = std::exchange(answer, nullptr);
        Result<Json> parsed = Error{"no answer in time"};
        if (call->Result() == HttpResult::Success)
            parsed = ParseValues(call->Text());
        else if (call->IsDone())
            parsed = Error{call->Problem()};
        // Taken before the merge below, which can replace SERVER with a value from the answer.
        const std::string server = values[ServerKey].AsText();
        isSilent = !parsed;
        if (parsed) {
            Remember(*parsed, server);
        } else {
            LogWarning("The server's configuration: {}", parsed.Message());
            parsed = Recall(server);
        }
        // Merges only the top level: with a = 1 and b = 2 delivered and b = 3 answered, a stays 1
        // and b becomes 3. A nested object is replaced as a whole.
        for (size_t i = 0; i < parsed->Size(); ++i)
            values.Set(parsed->KeyAt(i), (*parsed)[i]);
    }

    const bool asksServer;
    mutable std::shared_ptr<Request<TextAsset>> file = Resources::LoadAsync<TextAsset>(Path);
    mutable HttpCallRef answer;
    mutable double patienceEnds = 0;
    mutable bool isSilent = false;
    mutable Json values;
};

std::unique_ptr<RemoteValues>& Current()
{
    static std::unique_ptr<RemoteValues> current = std::make_unique<NotStarted>();
    return current;
}

} // namespace

// Destroys the previous source, so references from an earlier Get become invalid. The source must
// not be null, because Get dereferences it.
void RemoteValues::Start(std::unique_ptr<RemoteValues> source) { Current() = std::move(source); }
const RemoteValues& RemoteValues::Get() { return *Current(); }
std::unique_ptr<RemoteValues> RemoteValues::Delivered(bool asksServer)
{
    return std::make_unique<DeliveredValues>(asksServer);
}

} // namespace engine
