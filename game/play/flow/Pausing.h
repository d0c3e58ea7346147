/// Pauses and continues the play.
#pragma once

#include "engine/object/Event.h"
#include "game/play/PlayPart.h"

#include <functional>
#include <limits>
#include <map>

namespace rvx {

class Pausing : public PlayPart {
public:
    using PlayPart::PlayPart;

    /// Call this before a pause. If the play hasn't handled this frame yet, handles the presses up to now. Returns
    /// false if this has ended the play.
    bool TakeLastPresses();
    /// Returns where a note stops the song until the player hits it: the distance behind the tap area, or before it if
    /// negative. Returns `Nowhere` if the note doesn't stop the song. Set by the lesson and the character test.
    std::function<float(const BoxBase&)> findPlaceToWait;
    static constexpr float Nowhere = std::numeric_limits<float>::infinity();
    engine::Event<NoteRef> onWait;
    float PlaceToWait(const BoxBase& note) const;
    /// Stops the song until the player hits this note. If a long frame has moved the note too far, rewinds the song to
    /// where it should have stopped.
    void WaitFor(NoteRef note);

    /// Pauses the play and the time of the scene, while a menu or a dialog is open.
    void PausePlayAndTime();
    void PauseStageVideos();
    void PlayStageVideos();
    void RestoreAnimators();
    void OnAudioChangeConfirmed();
    /// Hides the stage while the player measures the audio delay during a pause, and shows it again.
    void ShowStage(bool isShown);

    std::map<uint64_t, float> pausedAnimatorSpeeds; ///< by instance id
    long playedFrame = -1;                          ///< the last frame whose presses were handled

private:
    float hiddenAt = 0; ///< position of the song in seconds
};

} // namespace rvx
