/*
 * Asks a web service, whose address is a remote value, for the country, and passes the result on.
 * Failures before the answer can be read are reported as false with an empty code.
 */
#include "game/online/GeoCountry.h"

#include "engine/app/RemoteValues.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "game/data/GameConfig.h"

namespace rvx {

using namespace engine;

Routine GeoCountry::GetCurrentGeoCountry(std::function<void(bool, const std::string&)> onAnswer)
{
    const auto answer = [onAnswer](bool isKnown, const std::string& code) {
        if (onAnswer)
            onAnswer(isKnown, code);
    };
    const std::string service = RemoteValues::Get().Value("GEOCU").value_or(""); // without "/json" at its end
    // Without an address or with requests disabled, the callback is called before the coroutine
    // ever waits.
    if (GameConfig::IS_CALL_API_REQUEST <= 0 || service.empty()) {
        answer(false, "");
        co_return;
    }
    const HttpCallRef call = SendHttp({.url = service + "/json", .mostBytes = 1 << 16});
    co_await call;
    if (call->Result() != HttpResult::Success) {
        LogWarning("The country is not known: {}", call->Problem());
        answer(false, "");
        co_return;
    }
    const Result<Json> place = Json::Parse(call->Text());
    // The code is passed on even if the status isn't "success", so callers must look at the first
    // argument before they use it.
    if (place)
        answer((*place)["status"].AsText() == "success", (*place)["countryCode"].AsText());
    else
        answer(false, "");
}

} // namespace rvx
