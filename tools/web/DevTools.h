/// The browser as a program that is steered through a pipe: questions with answers, and what it tells by itself.
#pragma once

#include "engine/base/Json.h"
#include "engine/web/MessagePipe.h"
#include "tools/web/Child.h"

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace web {

class DevTools {
public:
    ~DevTools();

    /// Pages keep their data in `folder`.
    engine::Outcome Start(const std::string& browser, const std::string& folder, float pixelsPerUnit);
    engine::MessagePipe& Pipe() { return *pipe; }
    bool IsRunning() { return !pipe->IsClosed(); }
    /// Lets it store what pages keep. A busy machine takes its time for that.
    void Close();
    static constexpr int LongestFarewell = 20; ///< seconds

    /// The result, or an object with "error".
    using Answer = std::function<void(const engine::Json&)>;
    /// About the page that is attached; methods that begin with "Target" or "System" are about the browser.
    void Ask(const std::string& method, engine::Json parameters = engine::Json::Object(), Answer answer = {});
    /// The same about a frame that has a session of its own.
    void AskIn(const std::string& session, const std::string& method, engine::Json parameters = engine::Json::Object(),
               Answer answer = {});
    using Tell =
        std::function<void(const std::string& method, const engine::Json& parameters, const std::string& session)>;
    /// Hands over what has come in since. True when more waits: some pages talk faster than anybody can listen.
    bool Listen(const Tell& tell);

    std::string session; ///< of the page

private:
    Child program;
    std::unique_ptr<engine::MessagePipe> pipe;
    std::map<int, Answer> answers;
    int lastId = 0;
    int port[2] = {-1, -1};

    std::string HoldPort();
    void Hear(const std::string& text, const Tell& tell);
};

/// `MakeObject({{"url", address}, {"frame", 3}})`
engine::Json MakeObject(std::initializer_list<std::pair<const char*, engine::Json>> members);

} // namespace web
