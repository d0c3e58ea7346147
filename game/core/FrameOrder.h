/// Who runs before whom within a frame, for ORDER(...) in a class's description. Everybody else stands at 0.
#pragma once

namespace rvx::FrameOrder {

enum : int {
    Dispatcher = -60,      ///< what other threads hand over is there for the whole frame
    MusicClock = -50,      ///< an event fires in the frame in which the song reaches it
    Beats = -40,           ///< beat and time triggers, events of the song
    TappableSprites = -30, ///< before the play: a tap on the stage must not also hit the note behind it
    LaneKeys = -25,        ///< keys know their lanes when the play asks what they press
    PlayController = -20,
    Notes = -10,
};

} // namespace rvx::FrameOrder
