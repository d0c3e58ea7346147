/// Plays a film on whatever shows sprites on the same object, and its sound through the mixer.
#pragma once

#include "engine/audio/SoundSource.h"
#include "engine/base/Workers.h"
#include "engine/net/Http.h"
#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "engine/video/Film.h"

#include <deque>
#include <optional>

namespace engine {

class Texture;

/// A film of the content, packed.
struct FilmFile {
    std::string path;
    std::shared_ptr<const std::string> bytes;
};

/// One from elsewhere: http, https or file. Downloaded content can't name it.
struct FilmAddress {
    void Describe(Describer&);

    std::string url;
};

/// The mixer is the clock of picture and sound: both pause, seek and step together. All events come in a later frame
/// than the call that causes them.
class VideoPlayer : public Component {
public:
    VideoPlayer();
    void Describe(Describer&);

    std::shared_ptr<FilmFile> source;
    std::shared_ptr<FilmAddress> address; ///< goes before `source`
    bool playOnStart = false;             ///< each time that it becomes active
    bool loop = false;
    float volume = 1, speed = 1;
    float timeLimit = 10; ///< seconds in which the film has to be there
    float pixelsPerUnit = 100;

    /// A film of our own content by its path, or one by its address.
    void SetSource(std::string pathOrAddress);
    bool IsOnline() const { return address != nullptr; }
    const std::string& Name() const; ///< for the log

    /// Loads the film. Each call ends in `onPrepared` or in `onError`, unless another one follows.
    void Prepare();
    bool IsPrepared() const { return reel != nullptr; }
    bool HasFailed() const { return hasFailed; } ///< the last loading ended in an error
    /// Also prepares it, if nobody has.
    void Play();
    void Pause();
    /// Stands at the beginning.
    void Stop();
    bool IsPlaying() const { return reel && isPlaying; }
    bool HasEnded() const { return hasEnded; } ///< and stands at its end; playing it begins anew

    double Time() const;
    void SetTime(double seconds);
    double Length() const;
    const std::shared_ptr<Texture>& Picture() const { return picture; } ///< none until it is prepared

    /// For those who make content: `averageColor` follows the pictures. That takes time.
    bool measuresColor = false;
    Color averageColor;

    Event<> onPrepared, onStarted, onFrameReady, onSeekCompleted;
    Event<> onEndReached; ///< in each round of a loop
    Event<std::string> onError;

    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    struct Reel { ///< a film that is there
        std::unique_ptr<Film> film;
        AudioClipRef sound; ///< none for a silent film
    };
    struct Pictures {
        std::vector<Film::Picture> list;
        bool isEnd = false;
    };

    static Result<std::shared_ptr<Reel>> Unpack(std::shared_ptr<const std::string> bytes);
    void PrepareFile();
    void PrepareOnline();
    bool IsLoading() const { return loading || download; }
    void FollowLoading();
    Result<std::shared_ptr<Reel>> TakeLoaded();
    void Begin(std::shared_ptr<Reel> loaded);
    void StartClock();
    void Rewind(double seconds);
    void NoticeEnd();
    void TakePictures();
    void ShowPicture();
    void DecodeAhead();

    SoundSource clock, sound; ///< the clock plays silence as long as the film
    std::shared_ptr<Texture> picture;
    std::shared_ptr<Reel> reel;
    Job<std::shared_ptr<Reel>> loading; ///< from the content
    HttpCallRef download;               ///< from an address
    float waited = 0;
    bool isPlaying = false, hasStarted = false, hasEnded = false, hasFailed = false;

    Job<Pictures> decoding;
    std::deque<Film::Picture> ready;
    std::vector<std::vector<uint32_t>> buffers; ///< to be filled again
    std::optional<double> target;               ///< where decoding has to go on after a seek
    bool isSeeking = false, isStale = false, isAtEnd = false;
};

} // namespace engine
