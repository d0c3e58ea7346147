/*
 * Connects objects of a scene to a film: its start and end are passed on as events, presses on a
 * bar become positions in it, and its canvas gets the main camera. One component opens a link
 * instead.
 */
#include "game/play/video/VideoParts.h"

#include "engine/input/Links.h"
#include "engine/object/Describe.h"
#include "engine/ui/Canvas.h"

namespace rvx {

using namespace engine;

DESCRIBE(VideoPlayerListener)
{
    FIELDS(videoPlayer, OnVideoStart, OnVideoStop)
    OPEN_CLASS()
}
DESCRIBE(VideoProgressBar)
{
    NEEDS_RECT()
    BASES(IPointerDown, IPointerDrag)
    FIELDS(player)
}
DESCRIBE(AutoSetMainCamera)
{
    FIELDS(videoPlayer)
    OPEN_CLASS()
}
DESCRIBE(YoutubeLogo)
{
    BASES(IPointerDown)
    FIELDS(youtubeurl)
}
DESCRIBE(VideoPlayerController) { OPEN_CLASS() }

bool IsOverStage(const VideoPlayer& video) { return bool(Canvas::Of(video.GetObject())); }

void ShowOnMainCamera(const VideoPlayer& video)
{
    if (Ref<Canvas> canvas = Canvas::Of(video.GetObject()))
        canvas->camera = Camera::Main();
}

void VideoPlayerListener::OnStarted()
{
    if (!videoPlayer)
        videoPlayer = Get<VideoPlayer>();
    if (!videoPlayer)
        return;
    videoPlayer->onStarted.Add(this, [this] { OnVideoStart.Raise(); });
    videoPlayer->onEndReached.Add(this, [this] { OnVideoStop.Raise(); });
}

void VideoProgressBar::OnPointerDown(const PointerEvent& event)
{
    const Rect bar = GetTransform().LocalRect();
    // A bar without width is skipped because the width is the divisor. If the bar reaches from
    // -100 to 100, a press at 50 gives 150 / 200 = 0.75, so a film of 80 s jumps to second 60.
    // Drags beyond the edges end at the start or end of the film.
    if (player && bar.width > 0)
        player->SetTime(player->Length() *
                        Clamp01((Canvas::ToLocal(GetObject(), event.position).x - bar.x) / bar.width));
}

void VideoProgressBar::OnDragged(const PointerEvent& event) { OnPointerDown(event); }

void AutoSetMainCamera::OnCreated()
{
    if (videoPlayer)
        ShowOnMainCamera(*videoPlayer);
}

void YoutubeLogo::OnPointerDown(const PointerEvent&) { OpenLink(youtubeurl); }

} // namespace rvx
