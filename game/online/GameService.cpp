/*
 * Reads the access data of the hosted service from a file, and sends JSON to the service or to the
 * file server in its place.
 */
#include "game/online/GameService.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/object/Describe.h"
#include "engine/object/RecordJson.h"

namespace rvx {

using namespace engine;

DESCRIBE_ENUM(Stage, LIVE, PREVIEW)

DESCRIBE(GameService) { FIELDS(stage, domain, api_key, credential, credential_secret, backupServerUrl, isUseBackupServer) }

GameService GameService::Installed()
{
    const std::string file = GetFolders().settings + "/service.json";
    // A missing file is normal and isn't logged. A file that can't be read is logged below, but
    // gives the same default values.
    if (!FileExists(file))
        return {};
    const Result<std::string> text = ReadTextFile(file);
    if (Result<std::optional<GameService>> service = FromJson<GameService>(text ? *text : ""); service && *service)
        return **service;
    LogError("{} can't be read", file);
    return {};
}

// `api_key` is needed twice: at the start of the host name and again in the path.
std::string GameService::CallbackUrl() const
{
    return "https://" + api_key + "." + EnumOf<Stage>().Text(int(stage)) + "." + domain + "/callback/" + api_key + "/" +
           credential + "/" + credential_secret;
}

Routine GameService::Ask(std::string json, std::function<void(std::string)> success, std::function<void()> fail,
                         std::string backupObject) const
{
    HttpRequest request{.url = CallbackUrl(), .method = "POST"};
    // This replaces the whole request, including the POST method. So the headers and the body must
    // be set after it, or they would be lost.
    if (isUseBackupServer && !backupObject.empty())
        request = {.url = backupServerUrl + "/" + backupObject};
    request.headers = {{"Content-Type", "application/json;charset=utf-8"}};
    request.body = std::move(json);
    const HttpCallRef call = SendHttp(std::move(request));
    co_await call;
    // An error status still counts as an answer, because the server has sent a text with it.
    const bool isAnswered = call->Result() == HttpResult::Success || call->Result() == HttpResult::ErrorStatus;
    if (!isAnswered)
        LogWarning("Error While Sending: {}", call->Problem());
    if (isAnswered && success)
        success(call->Text());
    else if (!isAnswered && fail)
        fail();
}

} // namespace rvx
