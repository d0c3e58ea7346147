/// The order in which components run within a frame, for ORDER(...) in the description of a class. The default is 0.
#pragma once

namespace rvx::FrameOrder {

enum : int {
    Dispatcher = -60,      ///< actions of other threads run before everything else in the frame
    MusicClock = -50,      ///< an event must fire in the frame in which the song reaches it
    Beats = -40,           ///< beat and time triggers, events of the song
    TappableSprites = -30, ///< before the play: a tap on the stage must not also hit the note behind it
    LaneKeys = -25,        ///< keys must know their lanes before the play asks what they press
    PlayController = -20,
    Notes = -10,
};

} // namespace rvx::FrameOrder
