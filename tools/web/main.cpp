/// Runs a browser for the game. The game starts this program with a socket as file descriptor 3 and shared memory for
/// pictures as file descriptor 4.
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
#include "tools/web/Page.h"

#include <algorithm>
#include <chrono>
#include <fcntl.h>
#include <poll.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

using namespace engine;

namespace {

constexpr int GameFile = 3, PicturesFile = 4;
constexpr int LongestStart = 30; ///< seconds

/// Locks the folder, because only one browser can use it. Waits for some seconds if it is locked, because the previous
/// browser may still be storing the data of its page.
Outcome ClaimFolder(const std::string& folder)
{
    ::chmod(folder.c_str(), 0700); // the data of pages may contain passwords and sessions
    const int handle = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    constexpr int Attempts = 50 * web::DevTools::LongestFarewell;
    for (int i = 0; handle >= 0 && i < Attempts; ++i, ::usleep(20'000))
        if (::flock(handle, LOCK_EX | LOCK_NB) == 0)
            return Done{};
    return Error{"another page is open, or its folder can't be used"};
}

void ObeyAll(MessagePipe& game, web::Page& page)
{
    while (page.IsReady()) {
        const std::optional<std::string> wish = game.Take();
        if (!wish)
            break;
        if (const Result<Json> read = Json::Parse(*wish))
            page.HandleRequest(*read);
    }
}

/// Runs until the game or the browser has ended.
Outcome Serve(MessagePipe& game, const std::string& folder, const std::string& program, float pixelsPerUnit)
{
    SharedPictures pictures(PicturesFile);
    if (Outcome claimed = ClaimFolder(folder); !claimed)
        return claimed;
    web::Screen screen;
    if (Outcome opened = screen.Open(folder); !opened)
        return opened;
    web::DevTools browser;
    if (Outcome started = browser.Start(program, folder, pixelsPerUnit); !started)
        return started;
    web::Page page(browser, screen, game, folder, pixelsPerUnit);
    const auto start = std::chrono::steady_clock::now();
    bool isBehind = false;
    while (browser.IsRunning()) {
        // Until the page is ready, the game's messages wait in the socket.
        pollfd files[] = {{game.Input(), short((page.IsReady() ? POLLIN : 0) | (game.HasUnsent() ? POLLOUT : 0)), 0},
                          {browser.Pipe().Input(), POLLIN, 0},
                          {browser.Pipe().Output(), short(browser.Pipe().HasUnsent() ? POLLOUT : 0), 0},
                          {screen.File(), POLLIN, 0}};
        ::poll(files, std::size(files), isBehind ? 0 : 100);
        if (game.IsClosed() || files[0].revents & POLLHUP) {
            if (page.IsReady()) {
                ObeyAll(game, page); // the last messages still count
                page.StoreCookies();
                browser.Close();
            }
            return Done{};
        }
        game.Flush();
        browser.Pipe().Flush();
        isBehind = browser.Listen([&](const std::string& event, const Json& about, const std::string& session) {
            page.Hear(event, about, session);
        });
        ObeyAll(game, page);
        page.WatchTime();
        screen.Show(pictures);
        if (!page.IsReady() && std::chrono::steady_clock::now() - start > std::chrono::seconds(LongestStart))
            return Error{"the browser takes too long to start"};
    }
    return Error{"the browser has ended"};
}

} // namespace

int main(int count, char** arguments)
{
    if (count != 4 || ::fcntl(GameFile, F_GETFD) < 0 || ::fcntl(PicturesFile, F_GETFD) < 0) {
        LogError("The game starts this program when it shows a web page.");
        return 2;
    }
    ::fcntl(GameFile, F_SETFD, FD_CLOEXEC);
    ::fcntl(PicturesFile, F_SETFD, FD_CLOEXEC);
    MessagePipe game(GameFile, GameFile);
    const float pixelsPerUnit = std::max(1.0f, ParseFloat(arguments[3]).value_or(1));
    if (Outcome served = Serve(game, arguments[1], arguments[2], pixelsPerUnit); !served) {
        game.Send(web::MakeObject({{"is", "failed"}, {"reason", served.Message()}}).Write());
        return 1;
    }
    return 0;
}
