/// Plays a film on the components of the same object that show sprites, and its sound through the mixer.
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

/// A film file of the content, before it is decoded.
struct FilmFile {
    std::string path;
    std::shared_ptr<const std::string> bytes;
};

/// The address of a film from elsewhere: http, https or file. Downloaded content can't use it.
struct FilmAddress {
    void Describe(Describer&);

    std::string url;
};

/// The mixer is the clock of picture and sound, so that both pause, seek and step together. Events are raised in
/// OnFrame, never within the call that causes them.
class VideoPlayer : public Component {
public:
    VideoPlayer();
    void Describe(Describer&);

    std::shared_ptr<FilmFile> source;
    std::shared_ptr<FilmAddress> address; ///< used instead of `source` if it is set
    bool playOnStart = false;             ///< plays each time this component is enabled
    bool loop = false;
    float volume = 1, speed = 1;
    float timeLimit = 10; ///< seconds after which loading fails
    float pixelsPerUnit = 100;

    /// Sets a film of the built-in content by its path, or another one by its address.
    void SetSource(std::string pathOrAddress);
    bool IsOnline() const { return address != nullptr; }
    const std::string& Name() const; ///< for the log

    /// Loads the film. Afterwards, `onPrepared` or `onError` is raised, unless Prepare was called again meanwhile.
    void Prepare();
    bool IsPrepared() const { return reel != nullptr; }
    bool HasFailed() const { return hasFailed; } ///< the last loading ended in an error
    /// Plays the film, and prepares it first if necessary.
    void Play();
    void Pause();
    /// Pauses the film at its beginning.
    void Stop();
    bool IsPlaying() const { return reel && isPlaying; }
    bool HasEnded() const { return hasEnded; } ///< the film has stopped at its end; Play starts it from the beginning

    double Time() const;
    void SetTime(double seconds);
    double Length() const;
    const std::shared_ptr<Texture>& Picture() const { return picture; } ///< null until the film is prepared

    /// If true, `averageColor` is updated with each picture, which takes time. For tools that make content.
    bool measuresColor = false;
    Color averageColor;

    Event<> onPrepared, onStarted, onFrameReady, onSeekCompleted;
    Event<> onEndReached; ///< also raised at the end of each round of a loop
    Event<std::string> onError;

    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    struct Reel { ///< a loaded film
        std::unique_ptr<Film> film;
        AudioClipRef sound; ///< null for a silent film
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

    SoundSource clock, sound; ///< the clock plays silence that is as long as the film
    std::shared_ptr<Texture> picture;
    std::shared_ptr<Reel> reel;
    Job<std::shared_ptr<Reel>> loading; ///< for a film of the content
    HttpCallRef download;               ///< for a film from an address
    float waited = 0;
    bool isPlaying = false, hasStarted = false, hasEnded = false, hasFailed = false;

    Job<Pictures> decoding;
    std::deque<Film::Picture> ready;
    std::vector<std::vector<uint32_t>> buffers; ///< memory that is reused for the next pictures
    std::optional<double> target;               ///< where decoding continues after a seek
    bool isSeeking = false, isStale = false, isAtEnd = false;
};

} // namespace engine
