/*
 * Plays a film in step with the mixer, whose silent clip serves as the clock. Prepare loads a reel
 * in the background, OnFrame polls for it, and Begin connects it to the sounds, the texture and
 * the sprites. From then on, OnFrame takes decoded pictures from a job, shows the newest one that
 * is due and starts the next job. Each seek goes through Rewind, which discards pictures from the
 * old position and leaves a target for the next job. Only one decoding job exists at a time,
 * because a film may be used by only one thread.
 */
#include "engine/video/VideoPlayer.h"

#include "engine/audio/SceneSound.h"
#include "engine/base/Log.h"
#include "engine/graphics/Texture.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/scene/Resources.h"
#include "engine/view/SpriteTarget.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

DESCRIBE(FilmAddress) { FIELDS(url) }
DESCRIBE(VideoPlayer)
{
    OPEN_CLASS()
    FIELDS(source, address, playOnStart, loop, volume, speed, timeLimit, pixelsPerUnit)
    FIELDS(onPrepared, onStarted, onFrameReady, onSeekCompleted, onEndReached, onError)
    RUNTIME(isPlaying)
    CALLABLE(Prepare)
    OPEN(Play, Pause, Stop)
}

namespace {

constexpr double SecondsAhead = 0.2;
constexpr std::size_t MostAhead = 12;

Finish<FilmFile> FindFilm(const Package& package, const std::string& path)
{
    std::optional<Package::File> file = package.ReadAny(path, {".mp4", ".webm", ".mkv"});
    if (!file)
        return {};
    auto bytes = std::make_shared<const std::string>(std::move(file->bytes));
    return [film = std::make_shared<FilmFile>(std::move(file->path), std::move(bytes))] { return film; };
}
const bool isRegistered = Resources::Register<FilmFile>("film", FindFilm);

// The low rate keeps long films small: 2.5 s become 2501 samples. The extra sample covers the
// fraction that is cut off.
AudioClipRef Silence(double seconds)
{
    constexpr int Rate = 1000;
    return AudioClip::FromSamples("film", Rate, 1, std::vector<float>(static_cast<std::size_t>(seconds * Rate) + 1));
}

} // namespace

VideoPlayer::VideoPlayer() : clock(SceneSound::Get().mixer), sound(SceneSound::Get().mixer) {}

// Loading

void VideoPlayer::SetSource(std::string pathOrAddress)
{
    const bool isAddress = pathOrAddress.find("://") != std::string::npos;
    source = isAddress ? nullptr : Resources::Load<FilmFile>(pathOrAddress);
    address = isAddress ? std::make_shared<FilmAddress>(std::move(pathOrAddress)) : nullptr;
}

const std::string& VideoPlayer::Name() const
{
    static const std::string none = "none";
    return address ? address->url : source ? source->path : none;
}

void VideoPlayer::Prepare()
{
    // Stop must come first, while the old reel can still be rewound. It also marks a running
    // decoding job as stale, so that its pictures never reach the new film.
    Stop();
    reel = nullptr;
    loading = {};
    download = nullptr;
    waited = 0;
    hasFailed = false;
    if (IsOnline())
        PrepareOnline();
    else
        PrepareFile();
}

void VideoPlayer::PrepareFile()
{
    // The job holds its own reference to the film, so `source` may change meanwhile.
    loading = RunInBackground([film = source]() -> Result<std::shared_ptr<Reel>> {
        return film ? Unpack(film->bytes) : Error{"no such film"};
    });
}

void VideoPlayer::PrepareOnline()
{
    // The result travels as a void pointer that must point to a Reel, because TakeLoaded reads it
    // back as one.
    const HttpDecoder unpack = [](std::string_view bytes) -> Result<std::shared_ptr<void>> {
        Result<std::shared_ptr<Reel>> unpacked = Unpack(std::make_shared<const std::string>(bytes));
        if (!unpacked)
            return Error{unpacked.Message()};
        return std::shared_ptr<void>(*unpacked);
    };
    download = SendHttp({.url = address->url, .decode = unpack});
}

Result<std::shared_ptr<VideoPlayer::Reel>> VideoPlayer::Unpack(std::shared_ptr<const std::string> bytes)
{
    Result<std::unique_ptr<Film>> film = Film::Open(bytes);
    if (!film)
        return Error{film.Message()};
    auto unpacked = std::make_shared<Reel>();
    unpacked->film = std::move(*film);
    // Sound that can't be decoded is no error. The film then plays silently.
    if (Result<AudioClipRef> clip = AudioClip::Decode("film", *bytes))
        unpacked->sound = *clip;
    return unpacked;
}

void VideoPlayer::FollowLoading()
{
    waited += engine::Time::UnscaledDelta();
    const bool isDone = download ? download->IsDone() : loading.Done();
    // A load that finishes in the same frame as the limit passes still counts.
    if (!isDone && waited <= timeLimit)
        return;
    const Result<std::shared_ptr<Reel>> loaded = isDone ? TakeLoaded() : Error{"not loaded within its time limit"};
    // Cleared before Begin or `onError`, so that a handler can call Prepare without its new job
    // being wiped here.
    loading = {};
    download = nullptr;
    if (loaded)
        return Begin(*loaded);
    LogWarning("film {}: {}", Name(), loaded.Message());
    isPlaying = false;
    hasFailed = true;
    onError.Raise(loaded.Message());
}

Result<std::shared_ptr<VideoPlayer::Reel>> VideoPlayer::TakeLoaded()
{
    if (!download)
        return loading.Get();
    if (download->Result() != HttpResult::Success)
        return Error{download->Problem()};
    return download->Get<Reel>();
}

void VideoPlayer::Begin(std::shared_ptr<Reel> loaded)
{
    reel = std::move(loaded);
    clock.SetClip(Silence(reel->film->Length()));
    sound.SetClip(reel->sound);
    picture = Texture::Moving(reel->film->Width(), reel->film->Height(), Name());
    // Works on a copy of the sprite, because its middle part is set afterwards.
    const auto sprite = std::make_shared<Sprite>(*MakeSprite(picture, {0.5f, 0.5f}, pixelsPerUnit));
    sprite->middle = reel->film->Middle();
    for (Component* component : GetObject().Components())
        if (auto* shown = dynamic_cast<SpriteTarget*>(component))
            shown->SetSprite(sprite);
    Rewind(0);
    // Rewinding to the start is not a seek of the caller, so `onSeekCompleted` must not follow.
    isSeeking = false;
    // True if Play was called during loading. The clock has only now got its clip.
    if (isPlaying)
        Play();
    onPrepared.Raise();
}

// Playing

void VideoPlayer::Play()
{
    // Prepare calls Stop, which clears `isPlaying`, so the flag must be set after it.
    if (!reel && !IsLoading())
        Prepare();
    isPlaying = true;
    if (!reel)
        return; // Begin starts it when it is loaded
    hasStarted = true;
    StartClock();
}

void VideoPlayer::StartClock()
{
    // After the end, playing starts again from the beginning. SetTime clears the flag first, so
    // its position is kept.
    if (std::exchange(hasEnded, false))
        Rewind(0);
    for (SoundSource* source : {&clock, &sound})
        source->Play();
}

void VideoPlayer::Pause()
{
    isPlaying = false;
    for (SoundSource* source : {&clock, &sound})
        source->Pause();
}

void VideoPlayer::Stop()
{
    // During loading this only cancels the wish to play. The film still gets prepared.
    Pause();
    hasEnded = hasStarted = false;
    if (reel)
        Rewind(0);
}

double VideoPlayer::Time() const { return hasEnded ? Length() : clock.Time(); }

double VideoPlayer::Length() const { return reel ? reel->film->Length() : 0; }

void VideoPlayer::SetTime(double seconds)
{
    if (!reel)
        return;
    hasEnded = false;
    Rewind(std::clamp(seconds, 0.0, Length()));
    isSeeking = true;
    if (isPlaying)
        StartClock(); // also restarts sound that ended before the picture
}

// Moves both sounds and makes decoding continue at the same place. A running job can't be stopped,
// so its result is marked stale. Waiting pictures are dropped, but their memory is kept for reuse.
void VideoPlayer::Rewind(double seconds)
{
    for (SoundSource* source : {&clock, &sound})
        source->SetTime(seconds);
    target = seconds;
    isStale = bool(decoding);
    isAtEnd = false;
    for (Film::Picture& late : ready)
        buffers.push_back(std::move(late.texels));
    ready.clear();
}

void VideoPlayer::OnEnabled()
{
    if (playOnStart)
        Play();
}

void VideoPlayer::OnDisabled()
{
    // During loading, `isPlaying` stays set, so Begin can still start the film.
    if (reel)
        Pause();
}

void VideoPlayer::OnFrame()
{
    if (IsLoading())
        return FollowLoading();
    if (!reel)
        return;
    for (SoundSource* source : {&clock, &sound})
        if (source->Pitch() != speed)
            source->SetPitch(speed);
    if (sound.Volume() != volume)
        sound.SetVolume(volume);
    // The order matters: finished pictures are taken before one is shown, and the memory of shown
    // ones is free for the next job.
    TakePictures();
    ShowPicture();
    DecodeAhead();
    if (std::exchange(hasStarted, false))
        onStarted.Raise();
    NoticeEnd();
}

void VideoPlayer::NoticeEnd()
{
    if (!isPlaying || hasEnded || !clock.EndedByItself())
        return;
    // For a loop, StartClock clears this flag again and rewinds. Handlers of `onEndReached`
    // therefore see HasEnded only if the film has really stopped.
    hasEnded = true;
    isPlaying = loop;
    if (loop)
        StartClock();
    onEndReached.Raise();
}

// Pictures

void VideoPlayer::TakePictures()
{
    if (!decoding.Done())
        return;
    const Job<Pictures> done = std::exchange(decoding, {});
    // A stale result belongs to the time before a seek. Its end flag is ignored too, otherwise
    // decoding would stop at the new position.
    if (std::exchange(isStale, false) || !done.Get())
        return;
    isAtEnd = done.Get()->isEnd;
    for (Film::Picture& next : done.Get()->list)
        ready.push_back(std::move(next));
    // After a seek, the nearest picture is shown at once, even if it is due some milliseconds after the sound.
    if (isSeeking && !ready.empty())
        ready.front().time = std::min(ready.front().time, Time());
}

/// Returns the average colour. Each part is rounded down to a multiple of 1/255.
static Color Average(const std::vector<uint32_t>& texels)
{
    std::uint64_t first = 0, green = 0, third = 0;
    for (const uint32_t texel : texels) {
        first += texel & 0xff;
        green += texel >> 8 & 0xff;
        third += texel >> 16 & 0xff;
    }
    // Values 10 and 15 add up to 25, and 25 / 2 is 12, which gives 12/255. A count of at least 1
    // prevents a division by zero.
    auto share = [count = std::max<std::size_t>(1, texels.size())](std::uint64_t sum) {
        return float(sum / count) / 255;
    };
    if (Texture::HasBlueFirst())
        std::swap(first, third);
    return {share(first), share(green), share(third), 1};
}

/// Shows the newest picture that is due, and skips older ones.
void VideoPlayer::ShowPicture()
{
    // Pictures up to one millisecond early count as due.
    const auto isDue = [now = Time() + 0.001](const Film::Picture& next) { return next.time <= now; };
    bool isNew = false;
    while (!ready.empty() && isDue(ready.front())) {
        std::vector<uint32_t> texels = std::move(ready.front().texels);
        ready.pop_front();
        // Only the last due picture is uploaded. At 1.0 s, with pictures for 0.92, 0.96 and 1.04
        // waiting, the one for 0.96 is shown and the last one stays.
        if (ready.empty() || !isDue(ready.front())) {
            if (measuresColor)
                averageColor = Average(texels);
            picture->ShowNext(texels);
            isNew = true;
        }
        if (!texels.empty())
            buffers.push_back(std::move(texels));
    }
    if (isNew)
        onFrameReady.Raise();
    // A seek is complete when its target was handed to a job, that job has ended, and a picture
    // was shown or the film has no more.
    if (isSeeking && !target && !decoding && (isNew || isAtEnd)) {
        isSeeking = false;
        onSeekCompleted.Raise();
    }
}

void VideoPlayer::DecodeAhead()
{
    // Looks at least 0.2 s ahead, or two frames if they are slow: with 0.25 s per frame it is 0.5
    // s.
    const double now = Time(), until = now + std::max(SecondsAhead, 2.0 * engine::Time::UnscaledDelta());
    if (decoding || isAtEnd || (!ready.empty() && ready.back().time > until))
        return;
    // The target and the buffers move into the job, so both threads never touch the same memory.
    // The shared reel keeps the film alive if Prepare drops it meanwhile.
    decoding = RunInBackground([reel = reel, now, until, target = std::exchange(target, {}),
                                buffers = std::exchange(buffers, {})]() mutable -> Result<Pictures> {
        if (target)
            reel->film->Seek(*target);
        Pictures pictures;
        // The limit bounds the memory for films with many pictures per second. The rest follows in
        // the next job.
        while (!pictures.isEnd && pictures.list.size() < MostAhead) {
            Film::Picture next;
            if (!buffers.empty()) {
                next.texels = std::move(buffers.back());
                buffers.pop_back();
            }
            pictures.isEnd = !reel->film->Next(now, next);
            if (!pictures.isEnd)
                pictures.list.push_back(std::move(next));
            if (!pictures.list.empty() && pictures.list.back().time > until)
                break;
        }
        return pictures;
    });
}

} // namespace engine
