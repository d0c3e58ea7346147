/// Keeps SDL's sound functions available while an object of this class exists. Creating it asks the system, which may
/// take a while, so don't do this in every frame.
#pragma once

namespace engine {

class SystemSound {
public:
    SystemSound();
    ~SystemSound();
    SystemSound(const SystemSound&) = delete;

    /// If this is false, SDL_GetError returns the reason.
    bool IsReady() const { return isReady; }

private:
    bool isReady = false;
};

} // namespace engine
