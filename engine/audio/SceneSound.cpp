#include "engine/audio/SceneSound.h"

#include "engine/base/Log.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"

namespace engine {

SceneSound& SceneSound::Get()
{
    static SceneSound sound;
    return sound;
}

SceneSound::SceneSound()
{
    constexpr int First = -50, Last = 1000;
    World& world = World::Get();
    world.On(Phase::Arrivals, [this] { mixer.Advance(Time::UnscaledDelta()); }, First);
    world.On(Phase::Layout, [this] { mixer.Commit(); }, Last);
    mixer.onOutputChange = [this](OutputChange change) { onOutputChange.Raise(change); };
}

static Finish<AudioClip> LoadClip(const Package& package, const std::string& path)
{
    for (const char* extension : {".ogg", ".mp3", ".wav", ".flac", ".m4a", ".opus"}) {
        if (!package.Files().Has(path + extension))
            continue;
        Result<std::string> file = package.Files().Read(path + extension);
        auto clip = file ? AudioClip::Decode(path.substr(path.rfind('/') + 1), *file) : Error{file.Message()};
        if (clip)
            return [clip = *clip] { return clip; };
        LogError("{}{}: {}", path, extension, clip.Message());
        return {};
    }
    return {};
}

static const bool clipIsRegistered = Resources::Register<AudioClip>("sound clip", LoadClip);

} // namespace engine
