#include "engine/audio/Mixer.h"

#include "engine/audio/WavWriter.h"
#include "engine/base/Log.h"
#include "engine/base/SteadyClock.h"

#include <algorithm>
#include <chrono>
#include <cmath>

namespace engine {
namespace {

constexpr double SecondsBetweenTries = 2;
constexpr double SecondsAhead = 2;
constexpr double SecondsUntilForgotten = 30; ///< clips stay decoded at least this long after they were played

/// Returns true if the clip begins with a loud sample. Loops begin with the sound that rings on from their end. After
/// silence, this is heard as a click that is louder than a soft instrument.
bool BeginsAloud(const AudioClip& clip)
{
    constexpr float Loudest = 0.03f; // the first sample of a drum hit is quieter than this
    std::array<float, 2> frame;
    clip.Read(0, 1, frame.data());
    return std::max(std::abs(frame[0]), std::abs(frame[1])) > Loudest;
}

} // namespace

Mixer::Mixer()
{
    openOutput = [hasTried = false](const std::string& name, AudioDevice::Fill fill) mutable {
        // Some systems print long messages on the terminal each time that opening fails. So from the second time on,
        // this first checks whether there is an output.
        if (std::exchange(hasTried, true) && !HasOutputDevice())
            return Result<std::unique_ptr<AudioDevice>>(Error{"no sound output"});
        return OpenOutputDevice(name, SampleRate, BlockFrames, std::move(fill));
    };
}

Mixer::~Mixer()
{
    CloseDevice();
    if (recording)
        if (Outcome stopped = StopRecording(); !stopped)
            LogError("{}", stopped.Message());
}

Outcome Mixer::OpenDevice(const std::string& name)
{
    CloseDevice();
    voices.decodesItself = false;
    auto opened = openOutput(name, [this](float* stereo, int frames) {
        std::scoped_lock guard(lock);
        clock.OnBlock(SteadyNow(), voices.MixedFrames(), frames);
        Put(stereo, frames);
    });
    if (!opened) {
        voices.decodesItself = true;
        nextTry = SteadyNow() + SecondsBetweenTries;
        return Error{opened.Message()};
    }
    device = std::move(*opened);
    if (isHeld)
        device->Pause(true);
    decoder = std::jthread([this](const std::stop_token& stop) { DecodeAhead(stop); });
    return Done{};
}

void Mixer::CloseDevice()
{
    device.reset();
    decoder = {};
    nextTry = 0;
    output = {};
    clock.Reset();
    voices.decodesItself = true;
}

void Mixer::Advance(double seconds)
{
    Commit();
    if (LoseDevice())
        return;
    WatchOutput();
    if (!isHeld) {
        if (device)
            FollowDevice();
        else
            MixWithoutDevice(seconds);
    }
    for (std::size_t i = 0; i < sources.size(); ++i)
        sources[i]->FollowOutput();
    FreeUnusedChunks();

    std::vector<float> samples;
    {
        std::scoped_lock guard(lock);
        voices.ForgetEnded();
        samples.swap(recorded);
    }
    if (recording)
        recording->Add(samples);
}

/// Closes the device if its output is gone. Returns true in this case.
bool Mixer::LoseDevice()
{
    if (!device || !device->IsLost())
        return false;
    CloseDevice();
    nextTry = SteadyNow();
    if (onOutputChange)
        onOutputChange(OutputChange::Lost);
    return true;
}

/// Looks for an output every few seconds if it is missing. Returns true if one was opened.
bool Mixer::FindDevice() { return !device && nextTry > 0 && SteadyNow() >= nextTry && OpenDevice(); }

/// Looks for an output if it is missing, and reports when another one is in use. Outputs that come or go without being
/// used don't matter.
void Mixer::WatchOutput()
{
    const bool isFound = FindDevice(), isAnother = device && device->Output() != output;
    if (isAnother)
        output = device->Output();
    if ((isFound || isAnother) && onOutputChange)
        onOutputChange(OutputChange::Changed);
}

void Mixer::FollowDevice()
{
    std::scoped_lock guard(lock);
    if (clock.IsRunning())
        outputFrame =
            std::max(outputFrame, std::min(clock.FrameAt(SteadyNow()), static_cast<double>(voices.MixedFrames())));
}

void Mixer::MixWithoutDevice(double seconds)
{
    std::scoped_lock guard(lock);
    double target = outputFrame + owed + std::max(seconds, 0.0) * SampleRate;
    std::int64_t whole = std::llround(target);
    owed = target - static_cast<double>(whole);
    outputFrame = static_cast<double>(whole);

    std::array<float, BlockFrames * 2> block;
    while (voices.MixedFrames() < whole)
        Put(block.data(), static_cast<int>(std::min<std::int64_t>(whole - voices.MixedFrames(), BlockFrames)));
}

void Mixer::Commit()
{
    if (!changed)
        return;
    changed = false;
    if (device)
        PrepareBeginnings();

    std::scoped_lock guard(lock);
    for (SoundSource* source : sources) {
        if (!source->changed)
            continue;
        source->changed = false;
        Apply(source->main, *source, false);
        for (Playback& shot : source->shots)
            Apply(shot, *source, true);
        std::erase_if(source->shots, [](const Playback& shot) { return shot.state == Playback::State::Stopped; });
    }
    hasNewVoices = true;
    wake.notify_one();
}

/// Decodes the beginnings of all sounds that start now, because the decoder thread might be too late for them.
void Mixer::PrepareBeginnings()
{
    auto prepare = [](const Playback& playback) {
        if (playback.begins)
            playback.clip->Prepare(playback.startFrame - Resampler::Taps, playback.clip->SampleRate() / 4);
    };
    for (SoundSource* source : sources) {
        prepare(source->main);
        std::for_each(source->shots.begin(), source->shots.end(), prepare);
    }
}

/// Frees the decoded samples of clips that are no longer played. Scenes keep their loops, and each of them would keep
/// megabytes.
void Mixer::FreeUnusedChunks()
{
    if (outputFrame < nextForgetting)
        return;
    nextForgetting = outputFrame + SecondsUntilForgotten * SampleRate;
    std::erase_if(heard, [](const std::weak_ptr<AudioClip>& known) {
        const AudioClipRef clip = known.lock();
        return !clip || clip->FreeUnusedChunks();
    });
}

void Mixer::Hold(bool held)
{
    if (held == isHeld)
        return;
    isHeld = held;
    if (device)
        device->Pause(held);
    std::scoped_lock guard(lock);
    clock.Reset();
}

void Mixer::SetVolume(float volume)
{
    std::scoped_lock guard(lock);
    voices.SetVolumeOfAll(volume);
}

double Mixer::OutputDelay() const
{
    // One block is being heard and one waits, while the song clock runs half a block late.
    return device ? 1.5 * BlockFrames / SampleRate : 0;
}

void Mixer::StartRecording(const std::string& path)
{
    std::scoped_lock guard(lock);
    recorded.clear();
    recording = std::make_unique<WavWriter>(path, SampleRate);
}

Outcome Mixer::StopRecording()
{
    if (!recording)
        return Error{"nothing is being recorded"};
    std::unique_ptr<WavWriter> finished;
    {
        std::scoped_lock guard(lock);
        finished = std::move(recording);
    }
    finished->Add(recorded);
    return finished->Finish();
}

void Mixer::Add(SoundSource* source) { sources.push_back(source); }

void Mixer::Remove(SoundSource* source)
{
    std::erase(sources, source);
    std::scoped_lock guard(lock);
    voices.End(source->main.voice);
    for (const Playback& shot : source->shots)
        voices.End(shot.voice);
}

void Mixer::Apply(Playback& playback, const SoundSource& source, bool isOneShot)
{
    // True if the source was still playing. The new sound then fades in, because loops begin with the sound that rings
    // on from their end.
    bool takesOver = false;
    if (playback.state != Playback::State::Playing || playback.begins) {
        takesOver = voices.End(playback.voice);
        playback.voice = 0;
    }
    if (playback.state != Playback::State::Playing)
        return;

    std::int64_t now = voices.MixedFrames();
    constexpr double Fastest = 64; // data may have any pitch, and each frame of the clip is read
    double step = static_cast<double>(source.pitch) * playback.clip->SampleRate() / SampleRate;
    step = step > 0 ? std::min(step, Fastest) : 0;
    constexpr float Loudest = 8; // times the recorded volume, so that content can't drown out all other sounds
    float volume = std::clamp(source.gain * source.volume * playback.volume, -Loudest, Loudest);
    Playhead head{now, 0, step, playback.end, playback.loopStart, playback.loopEnd};
    if (playback.begins) {
        head.position = static_cast<double>(playback.startFrame);
        playback.begins = false;
        heard.insert(playback.clip);
        playback.Follow(head);
        const bool isWhole = !isOneShot && playback.first == 0;
        const bool softly =
            takesOver || playback.startFrame != playback.first || (isWhole && BeginsAloud(*playback.clip));
        playback.voice = voices.Begin(playback.clip, head, volume, softly, isOneShot);
        return;
    }
    const Playhead& newest = playback.Newest();
    bool hasNewWay = newest.step != step || newest.loopStart != head.loopStart || newest.loopEnd != head.loopEnd;
    if (hasNewWay && !newest.HasEndedAt(static_cast<double>(now))) {
        head.position = newest.PositionAt(static_cast<double>(now));
        playback.Follow(head);
        voices.SetHead(playback.voice, head);
    }
    voices.SetVolume(playback.voice, volume);
}

void Mixer::Put(float* stereo, int frames)
{
    voices.Mix(stereo, frames);
    if (recording)
        recorded.insert(recorded.end(), stereo, stereo + frames * 2);
    if (onBlock)
        onBlock(stereo, frames);
}

void Mixer::DecodeAhead(const std::stop_token& stop)
{
    std::vector<std::pair<AudioClipRef, Playhead>> wanted;
    std::unique_lock guard(lock);
    while (!stop.stop_requested()) {
        auto now = static_cast<double>(voices.MixedFrames());
        voices.ForEach([&](const AudioClipRef& clip, const Playhead& head) { wanted.emplace_back(clip, head); });
        guard.unlock();
        for (auto& [clip, head] : wanted) {
            auto first = static_cast<std::int64_t>(head.PositionAt(now));
            auto count = static_cast<std::int64_t>(SecondsAhead * SampleRate * head.step);
            clip->Prepare(first, count);
            if (head.Loops() && first + count > head.loopEnd)
                clip->Prepare(head.loopStart, count);
        }
        wanted.clear();
        guard.lock();
        wake.wait_for(guard, stop, std::chrono::milliseconds(100),
                      [this] { return std::exchange(hasNewVoices, false); });
    }
}

} // namespace engine
