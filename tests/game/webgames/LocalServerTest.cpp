/*
 * Drives WebGameLocalServer over real loopback sockets and compares the raw text of its answers
 * with the expected HTTP. The helpers open one connection for each request and read until the
 * server closes it, so they depend on answers that end with a closed connection. The tests read
 * the port back from GetUrl, because it follows from the key given to TryStart and from the ports
 * that are already taken. Ports are remembered in the global StoredSettings, so the test that
 * edits these settings directly puts the old texts back at its end.
 */
#include "engine/base/Settings.h"
#include "engine/net/FolderServer.h"
#include "game/webgames/packages/WebGameCacheRegistry.h"
#include "game/webgames/packages/WebGameLocalServer.h"
#include "game/webgames/packages/WebGamePorts.h"
#include "tests/engine/base/TestFolder.h"

#include <arpa/inet.h>
#include <fmt/format.h>
#include <gmock/gmock.h>
#include <sys/socket.h>
#include <unistd.h>

using namespace engine;
using namespace rvx;

namespace {

// The caller owns the returned descriptor and must close it. EXPECT_EQ only records a failed
// connection, so the descriptor is returned in that case too.
int Connect(int port)
{
    const int client = ::socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(uint16_t(port));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    EXPECT_EQ(::connect(client, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
    return client;
}

// Sends the request exactly as given, so the caller must supply the line ends and the blank line.
// MSG_NOSIGNAL makes a write to a closed connection a failed expectation instead of a signal that
// ends the whole test program.
std::string Ask(int port, const std::string& request)
{
    const int client = Connect(port);
    EXPECT_EQ(::send(client, request.data(), request.size(), MSG_NOSIGNAL), ssize_t(request.size()));
    std::string answer;
    char bytes[4096];
    // An answer can arrive in several pieces. recv returns 0 once the server has closed the
    // connection and a negative number after an error, and both end the loop.
    for (ssize_t count; (count = ::recv(client, bytes, sizeof bytes, 0)) > 0;)
        answer.append(bytes, size_t(count));
    ::close(client);
    return answer;
}

} // namespace

TEST(WebGameLocalServer, ServesItsPackageAndNothingElse)
{
    const TestFolder folder;
    ASSERT_TRUE(WriteFile(folder / "game/index.html", "<p>"));
    ASSERT_TRUE(WriteFile(folder / "game/img/a b.PNG", "picture"));
    ASSERT_TRUE(WriteFile(folder / "secret.txt", "secret"));
    WebGameLocalServer server;
    EXPECT_FALSE(server.TryStart(folder / "missing", "lamp"));
    ASSERT_TRUE(server.TryStart(folder / "game", "lamp"));
    const int port = std::stoi(server.GetUrl("").substr(17));
    EXPECT_EQ(server.GetUrl("a.js"), "http://127.0.0.1:" + std::to_string(port) + "/a.js");
    EXPECT_FALSE(server.TryStart(folder / "missing", "lamp")); // the running server goes on

    const int silentClient = Connect(port); // a client that sends nothing must not delay the others
    // Answers are compared by their beginning: the first case fixes all headers and the body, the
    // others the status and at most the type. The climbing paths must give 404 although secret.txt
    // exists right beside the served folder. The POST case and the two 400 cases send no complete
    // set of headers, so the server must judge them by the first line alone.
    const std::pair<const char*, const char*> cases[] = {
        {"GET / HTTP/1.1\r\n\r\n", "200 OK\r\nContent-Type: text/html; charset=utf-8\r\nContent-Length: 3\r\n"
                                   "Cache-Control: no-store\r\nContent-Security-Policy: treat-as-public-address\r\n"
                                   "Connection: close\r\nAccept-Ranges: bytes\r\n\r\n<p>"},
        {"get /?v=3 HTTP/1.1\n\n", "200 OK"},
        {"GET /img/a%20b.PNG HTTP/1.1\r\nAccept: */*\r\n\r\n", "200 OK\r\nContent-Type: image/png"},
        {"HEAD /index.html HTTP/1.1\r\n\r\n", "200 OK"},
        {"GET /../secret.txt HTTP/1.1\r\n\r\n", "404 Not Found"},
        {"GET /%2e%2e/secret.txt HTTP/1.1\r\n\r\n", "404 Not Found"},
        {"GET /img/../../secret.txt HTTP/1.1\r\n\r\n", "404 Not Found"},
        {"GET /img HTTP/1.1\r\n\r\n", "404 Not Found"},
        {"GET / HTTP/1.1\r\nHost: foreign.example\r\n\r\n", "421 Misdirected Request"},
        {"POST / HTTP/1.1\r\n", "405 Method Not Allowed"},
        {"GET\r\n", "400 Bad Request"},
        {"\r\n", "400 Bad Request"},
    };
    for (const auto& [request, answer] : cases)
        EXPECT_THAT(Ask(port, request), testing::StartsWith(std::string("HTTP/1.1 ") + answer)) << request;
    // An answer to HEAD must stop at the blank line, without the "<p>" that GET would add.
    EXPECT_THAT(Ask(port, "HEAD / HTTP/1.1\r\n\r\n"), testing::EndsWith("\r\n\r\n"));
    // This request has no line end, so the server has to answer without having seen a complete
    // first line.
    EXPECT_THAT(Ask(port, "GET /" + std::string(20000, 'x')), testing::StartsWith("HTTP/1.1 400"));
    ::close(silentClient);
    std::vector<int> silent(200);
    // These connections stay open and idle while the next request is made, so that request must
    // not have to wait for any of the 200.
    std::ranges::generate(silent, [port] { return Connect(port); });
    // A Host header with the server's own address and port is accepted, and its name may be in
    // lower case.
    const std::string own = "GET / HTTP/1.1\r\nhost: 127.0.0.1:" + std::to_string(port) + "\r\n\r\n";
    EXPECT_THAT(Ask(port, own), testing::StartsWith("HTTP/1.1 200"));
    std::ranges::for_each(silent, ::close);

    server.Stop();
    // A stopped server reports port 0, and an empty path still becomes index.html.
    EXPECT_EQ(server.GetUrl(""), "http://127.0.0.1:0/index.html");
    // Must use the same port, because the browser stores the data of pages by their port.
    ASSERT_TRUE(server.TryStart(folder / "game", "lamp"));
    EXPECT_EQ(std::stoi(server.GetUrl("").substr(17)), port);
    WebGameLocalServer other;
    ASSERT_TRUE(other.TryStart(folder / "game", "lamp")); // uses the next port
    // Both servers have the key "lamp" and the first still runs, so the second has to move on by
    // one.
    EXPECT_EQ(other.GetUrl("").substr(17, 5), std::to_string(port + 1));
}

TEST(WebGameLocalServer, SendsPartsOfFiles)
{
    const TestFolder folder;
    ASSERT_TRUE(WriteFile(folder / "song.mp3", "0123456789"));
    ASSERT_TRUE(WriteFile(folder / "code.mjs", "export {}"));
    WebGameLocalServer server;
    ASSERT_TRUE(server.TryStart(folder.path, "music"));
    const int port = std::stoi(server.GetUrl("").substr(17));
    struct Case {
        const char *range, *status, *place, *bytes;
    };
    // The file has 10 bytes at positions 0 to 9, and both ends of a range are included. "-3" means
    // the last three bytes, 10 - 3 = 7 to 9, and an end beyond the file is cut to 9. A start at 10
    // or an empty suffix gives 416. Reversed, multiple, incomplete or foreign ranges are ignored,
    // so the whole file comes with 200. The last case adds a second header behind the range.
    const Case cases[] = {
        {"bytes=2-5", "206 ", "Content-Range: bytes 2-5/10\r\n", "2345"},
        {"bytes=7-", "206 ", "Content-Range: bytes 7-9/10\r\n", "789"},
        {"bytes=8-99999999999", "206 ", "Content-Range: bytes 8-9/10\r\n", "89"},
        {"Bytes=-3", "206 ", "Content-Range: bytes 7-9/10\r\n", "789"},
        {"bytes=-99", "206 ", "Content-Range: bytes 0-9/10\r\n", "0123456789"},
        {"bytes=10-", "416 ", "Content-Range: bytes */10\r\n", ""},
        {"bytes=-0", "416 ", "Content-Range: bytes */10\r\n", ""},
        {"bytes=5-2", "200 ", "", "0123456789"},
        {"bytes=0-1,4-5", "200 ", "", "0123456789"},
        {"bytes=-", "200 ", "", "0123456789"},
        {"lines=1-2", "200 ", "", "0123456789"},
        {"bytes=2-5\r\nIf-Range: \"old\"", "200 ", "", "0123456789"},
    };
    for (const auto& [range, status, place, bytes] : cases) {
        const std::string answer = Ask(port, std::string("GET /song.mp3 HTTP/1.1\r\nRange: ") + range + "\r\n\r\n");
        EXPECT_THAT(answer, testing::StartsWith(std::string("HTTP/1.1 ") + status)) << range;
        // An empty place is found in every answer, so the cases with 200 check nothing here.
        EXPECT_THAT(answer, testing::HasSubstr(place)) << range;
        EXPECT_EQ(answer.substr(answer.find("\r\n\r\n") + 4), bytes) << range;
    }
    EXPECT_THAT(Ask(port, "GET /code.mjs HTTP/1.1\r\n\r\n"), testing::HasSubstr("Content-Type: text/javascript"))
        << "browsers refuse modules with another type";
}

TEST(WebGameLocalServer, EachGameHasItsPort)
{
    // The empty key is a case of its own: the start value 17 alone would give 20017.
    EXPECT_EQ(WebGameLocalServer::ComputePreferredPort(""), 20000);
    // 17 * 31 + 97 = 624, so the port is 20624.
    EXPECT_EQ(WebGameLocalServer::ComputePreferredPort("a"), 20000 + (17 * 31 + 97) % 2000);
    const int port = WebGameLocalServer::ComputePreferredPort(std::string(40, 'f')); // the sum exceeds 32 bits
    // A sum that overflowed into negative numbers would leave a negative remainder, and so a port
    // below 20000.
    EXPECT_TRUE(port >= 20000 && port < 22000);
}

TEST(WebGameLocalServer, GamesThatPreferOnePortHaveTwo)
{
    constexpr const char* Keys[] = {"web_game_ports_v1", "web_game_cache_states_v1"};
    const std::string before[] = {StoredSettings().GetText(Keys[0]), StoredSettings().GetText(Keys[1])};
    // The three keys differ but have equal sums: 65 * 31 + 97 = 66 * 31 + 66 = 67 * 31 + 35 =
    // 2112.
    const int port = WebGameLocalServer::ComputePreferredPort("Aa");
    ASSERT_EQ(port, WebGameLocalServer::ComputePreferredPort("BB"));
    ASSERT_EQ(port, WebGameLocalServer::ComputePreferredPort("C#"));
    // Does what a visit to a game does to the ports: takes the first choice and keeps it, so that
    // later calls for other games must respect it.
    auto serve = [](const char* game) {
        const int first = PortsOf(game).front();
        KeepPort(game, first);
        return first;
    };
    // If `haveShared` is true, both games have saves from before ports were stored, at the same port.
    for (const bool haveShared : {false, true}) {
        WebGameCacheRegistry registry;
        for (const char* key : {"Aa", "BB"})
            if (haveShared)
                registry.MarkReady(
                    std::make_shared<WebGameEntry>(WebGameEntry{.gameId = key, .url = "https://x", .cacheKey = key}),
                    1);
        StoredSettings().SetText(Keys[0], "");
        // The second visit must find the port that the first has kept, although the other game
        // wants the same one.
        for (int visit = 0; visit < 2; ++visit) {
            EXPECT_EQ(serve("Aa"), port);
            EXPECT_EQ(serve("BB"), haveShared ? port : port + 1) << "games must keep the port of their saves";
        }
        // With shared saves only one port is taken, so the next is port + 1; otherwise the two
        // games hold port and port + 1.
        const int next = haveShared ? port + 1 : port + 2;
        EXPECT_EQ(serve("C#"), next);
        EXPECT_EQ(PortsOf("Aa")[1], next + 1) << "the second choice must not belong to another game either";
    }
    for (int i = 0; i < 2; ++i)
        StoredSettings().SetText(Keys[i], before[i]);
}

/// Another program may have used the game's preferred port when the game was played first.
TEST(WebGameLocalServer, AGameStaysWhereItsFirstSavesAre)
{
    const TestFolder folder;
    ASSERT_TRUE(WriteFile(folder / "game/index.html", "<p>"));
    const int preferred = WebGameLocalServer::ComputePreferredPort("late");
    FolderServer somebodyElse;
    // Occupies the preferred port, so that the first start below has to choose another.
    ASSERT_TRUE(somebodyElse.Start(folder / "game", {preferred}));
    WebGameLocalServer server;
    ASSERT_TRUE(server.TryStart(folder / "game", "late"));
    const std::string address = server.GetUrl("");
    EXPECT_NE(address, fmt::format("http://127.0.0.1:{}/index.html", preferred));
    somebodyElse.Stop();
    // The preferred port is free again, but the address of the first start must win, or the page
    // would lose its saves.
    ASSERT_TRUE(server.TryStart(folder / "game", "late"));
    EXPECT_EQ(server.GetUrl(""), address);
}
