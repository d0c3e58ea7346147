/// The game's end of `rvx-web`, the program that runs the browser. docs/webview.md lists what the two tell each other:
/// whatever speaks like that can take its place.
#pragma once

#include "engine/base/Result.h"
#include "engine/web/MessagePipe.h"
#include "engine/web/SharedPictures.h"

#include <memory>
#include <string>

namespace engine {

class WebProgram {
public:
    /// Returns at once; what the program can't do it tells later. It ends by itself when this object goes, or this
    /// program, however that happens. Pages keep their data in `folder`; `pixelsPerUnit` is what they call one pixel.
    static Result<std::unique_ptr<WebProgram>> Start(const std::string& folder, float pixelsPerUnit);
    /// Debian packages that it misses here, or "".
    static std::string MissingPackages();
    static inline std::string browser = "/usr/lib/chromium/chromium-shell";

    MessagePipe messages;
    SharedPictures pictures;

private:
    explicit WebProgram(int socket) : messages(socket, socket) {}
};

} // namespace engine
