/// A server on this machine that replaces those of the game. Tests create it, and people can start it by hand
/// (docs/server.md).
///
/// Its answers are listed in tables. Each subject has a source file with its own table:
///
///     static const bool added = TestServer::Add({
///         {"GET", "/boards/([a-z]+)", [](TestServer& server, const httplib::Request& asked, httplib::Response& answer)
///         {
///              answer.set_content(ReadBoard(server, asked.matches[1]), "application/json");
///          }},
///     });
#pragma once

#include "engine/base/BuildFolders.h"
#include "tests/server/Certificate.h"

#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>

namespace httplib {
struct Request;
struct Response;
} // namespace httplib

namespace test {

class TestServer {
public:
    struct Route {
        const char* method; ///< GET, POST, PUT or DELETE
        const char* path;   ///< a regular expression for the whole path
        std::function<void(TestServer&, const httplib::Request&, httplib::Response&)> answer;
    };
    /// A value of the game's remote configuration; "{server}" in it becomes this server's address.
    struct Value {
        const char* key;
        const char* text;
    };
    /// Adds routes and configuration values for servers that are created later. Static variables may call it before
    /// main.
    static bool Add(std::initializer_list<Route> routes, std::initializer_list<Value> values = {});

    /// How the server answers. The names in brackets are those for /stand-in/mode.
    enum class Mode {
        Well,    ///< [well]
        Slow,    ///< [slow] after three seconds
        Stalled, ///< [stalled] accepts the connection, but never answers
        Error,   ///< [error] status 500
        Html,    ///< [html] a sign-in page with status 200, as in the networks of hotels
        Half,    ///< [half] ends after half of the content
        Nothing, ///< [nothing] status 200 without a body
        TooMuch, ///< [too-much] content that never ends
    };

    struct Options {
        int port = 0; ///< 0: any free port
        /// Served below /files/. Routes keep their state here. If empty, /tmp/rvx-stand-in is used.
        std::string folder;
        TestCertificate* certificate = nullptr; ///< if set, the server uses HTTPS with it
        std::string singers = engine::SourceFolder() + "/tests/server/singers"; ///< folder of the GIF singers
    };
    explicit TestServer(Options options);
    TestServer() : TestServer(Options()) {}
    ~TestServer();

    const std::string& Address() const; ///< "http://127.0.0.1:1234"
    const std::string& Folder() const;
    const std::string& SingersFolder() const;
    /// Sets how requests are answered whose path begins with `path`. By hand: /stand-in/mode?is=slow&for=/boards
    void SetMode(Mode mode, std::string path = "/");
    /// Returns how many requests have arrived, including those that are never answered.
    int Requests() const;

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
};

} // namespace test
