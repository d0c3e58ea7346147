/*
 * Ties one shared mixer to the world's frame and registers the loader for sound clips. The first
 * call of Get attaches two handlers: one advances the mixer by unscaled time, the other commits
 * it.
 */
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
    std::optional<Package::File> file = package.ReadAny(path, {".ogg", ".mp3", ".wav", ".flac", ".m4a", ".opus"});
    if (!file)
        return {};
    // Gives the clip the bare file name: "music/intro" becomes "intro". Without a slash, rfind
    // returns npos, and npos + 1 wraps to 0, so the whole path is used.
    auto clip = AudioClip::Decode(path.substr(path.rfind('/') + 1), file->bytes);
    if (clip)
        return [clip = *clip] { return clip; };
    LogError("{}: {}", file->path, clip.Message());
    return {};
}

static const bool clipIsRegistered = Resources::Register<AudioClip>("sound clip", LoadClip);

} // namespace engine
