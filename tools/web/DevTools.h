/// Starts the browser and controls it through a pipe: sends requests, and receives answers and events.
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

    /// Starts the browser. Pages store their data in `folder`.
    engine::Outcome Start(const std::string& browser, const std::string& folder, float pixelsPerUnit);
    engine::MessagePipe& Pipe() { return *pipe; }
    bool IsRunning() { return !pipe->IsClosed(); }
    /// Ends the browser. First lets it store the data of pages, which can take some seconds on a busy machine.
    void Close();
    static constexpr int LongestFarewell = 20; ///< seconds

    /// Gets the result, or an object with "error".
    using Answer = std::function<void(const engine::Json&)>;
    /// Sends a request about the attached page. Methods that begin with "Target.", "System" or "Fetch." are about the
    /// whole browser, including workers and other windows.
    void Ask(const std::string& method, engine::Json parameters = engine::Json::Object(), Answer answer = {});
    /// Sends a request about a frame that has its own session.
    void AskIn(const std::string& session, const std::string& method, engine::Json parameters = engine::Json::Object(),
               Answer answer = {});
    using SendToGame =
        std::function<void(const std::string& method, const engine::Json& parameters, const std::string& session)>;
    /// Handles the messages that have arrived: calls the callbacks of answered requests, and `tell` for each event.
    /// Returns true if more messages may be waiting, because some pages send them faster than they can be handled.
    bool Listen(const SendToGame& tell);

    std::string session; ///< that of the page

private:
    Child program;
    std::unique_ptr<engine::MessagePipe> pipe;
    std::map<int, Answer> answers;
    int lastId = 0;
    int port[2] = {-1, -1};

    std::string OccupyPort();
    void Hear(const std::string& text, const SendToGame& tell);
};

/// Returns a JSON object: `MakeObject({{"url", address}, {"frame", 3}})`
engine::Json MakeObject(std::initializer_list<std::pair<const char*, engine::Json>> members);

} // namespace web
