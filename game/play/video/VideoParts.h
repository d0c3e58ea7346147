/// Small components for scenes with films.
#pragma once

#include "engine/object/Event.h"
#include "engine/ui/Pointer.h"
#include "engine/video/VideoPlayer.h"

namespace rvx {

/// Returns true if the film is on a canvas. It then covers what a camera shows. Other films are part of the stage.
bool IsOverStage(const engine::VideoPlayer& video);
void ShowOnMainCamera(const engine::VideoPlayer& video);

class VideoPlayerListener : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::VideoPlayer> videoPlayer; ///< if null, the one on the same object is used
    engine::Event<> OnVideoStart, OnVideoStop;    ///< OnVideoStop is raised at each end, also in a loop

    void OnStarted() override;
};

/// Moves the film to the point where the element is pressed, or to which it is dragged.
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

/// Does nothing. Stages may contain it.
class VideoPlayerController : public engine::Component {
public:
    void Describe(engine::Describer&);
};

} // namespace rvx
