/// The game's connection to `rvx-web`, the program that runs the browser. docs/webview.md describes their messages. Any
/// program that uses the same messages can replace `rvx-web`.
#pragma once

#include "engine/base/Result.h"
#include "engine/web/MessagePipe.h"
#include "engine/web/SharedPictures.h"

#include <memory>
#include <string>

namespace engine {

class WebProgram {
public:
    /// Starts the program and returns without waiting for it. Errors that happen later arrive as messages. The program
    /// ends by itself when this object is destroyed or the game ends, even by a crash. Pages store their data in
    /// `folder`. `pixelsPerUnit` is the number of screen pixels for one pixel of the page.
    static Result<std::unique_ptr<WebProgram>> Start(const std::string& folder, float pixelsPerUnit);
    /// Returns the Debian packages that are missing on this computer, or "" if none is missing.
    static std::string MissingPackages();
    static inline std::string browser = "/usr/lib/chromium/chromium-shell";

    MessagePipe messages;
    SharedPictures pictures;

private:
    explicit WebProgram(int socket) : messages(socket, socket) {}
};

} // namespace engine
