/// A server on this machine in place of those that the game asks: for tests, and by hand (docs/server.md).
///
/// What it answers stands in tables, a file for each subject:
///
///     static const bool added = StandIn::Add({
///         {"GET", "/boards/([a-z]+)", [](StandIn& server, const httplib::Request& asked, httplib::Response& answer) {
///              answer.set_content(ReadBoard(server, asked.matches[1]), "application/json");
///          }},
///     });
#pragma once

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

class StandIn {
public:
    struct Route {
        const char* method; ///< GET, POST, PUT or DELETE
        const char* path;   ///< a regular expression for the whole path
        std::function<void(StandIn&, const httplib::Request&, httplib::Response&)> answer;
    };
    /// A value of the game's remote configuration; "{server}" in it becomes this server's address.
    struct Value {
        const char* key;
        const char* text;
    };
    /// May stand before main.
    static bool Add(std::initializer_list<Route> routes, std::initializer_list<Value> values = {});

    /// How it answers, by the names in brackets.
    enum class Mode {
        Well,    ///< [well]
        Slow,    ///< [slow] after three seconds
        Stalled, ///< [stalled] accepts, and never says a word
        Error,   ///< [error] status 500
        Html,    ///< [html] a page with status 200, as hotels do
        Half,    ///< [half] ends in the middle
        Nothing, ///< [nothing] status 200 without a body
        TooMuch, ///< [too-much] without end
    };

    struct Options {
        int port = 0;                           ///< 0: any free one
        std::string folder;                     ///< served below /files/; routes keep their state here
        TestCertificate* certificate = nullptr; ///< speaks TLS with it
    };
    explicit StandIn(Options options);
    StandIn() : StandIn(Options()) {}
    ~StandIn();

    const std::string& Address() const; ///< "http://127.0.0.1:1234"
    const std::string& Folder() const;
    /// For paths that begin so. By hand: /stand-in/mode?is=slow&for=/boards
    void SetMode(Mode mode, std::string path = "/");
    /// How many requests have come, those that it never answers too.
    int Requests() const;

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
};

} // namespace test
