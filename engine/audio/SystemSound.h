/// SDL's part for sound, as long as one of these lives. Making one asks the system, which may take a while: not for
/// every frame.
#pragma once

namespace engine {

class SystemSound {
public:
    SystemSound();
    ~SystemSound();
    SystemSound(const SystemSound&) = delete;

    /// Else SDL_GetError says why.
    bool IsReady() const { return isReady; }

private:
    bool isReady = false;
};

} // namespace engine
