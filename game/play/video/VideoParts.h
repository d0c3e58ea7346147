/// Small parts that scenes put beside a film.
#pragma once

#include "engine/object/Event.h"
#include "engine/ui/Pointer.h"
#include "engine/video/VideoPlayer.h"

namespace rvx {

/// A film that lies on a canvas covers what a camera sees; another one is a part of the stage.
bool IsOverStage(const engine::VideoPlayer& video);
void ShowOnMainCamera(const engine::VideoPlayer& video);

class VideoPlayerListener : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::VideoPlayer> videoPlayer; ///< none: that of the same object
    engine::Event<> OnVideoStart, OnVideoStop;    ///< the second at each end, in a loop too

    void OnStarted() override;
};

/// A press or a drag along the element moves the film to that point.
class VideoProgressBar : public engine::Component, public engine::IPointerDown, public engine::IPointerDrag {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::VideoPlayer> player;

    void OnPointerDown(const engine::PointerEvent&) override;
    void OnDragged(const engine::PointerEvent&) override;
};

class AutoSetMainCamera : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::VideoPlayer> videoPlayer;

    void OnCreated() override;
};

/// Opens a link when its collider is pressed.
class YoutubeLogo : public engine::Component, public engine::IPointerDown {
public:
    void Describe(engine::Describer&);

    std::string youtubeurl;

    void OnPointerDown(const engine::PointerEvent&) override;
};

/// Does nothing; stages may name it.
class VideoPlayerController : public engine::Component {
public:
    void Describe(engine::Describer&);
};

} // namespace rvx
