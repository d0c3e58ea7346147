/// Lets the play stand still, and go on.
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

    /// For a pause that comes before the play's own part of a frame: what the player has pressed until then counts.
    /// False when that has ended the play.
    bool TakeLastPresses();
    /// Where a note holds the song until somebody hits it: so far beyond its line, or before it below 0. Whoever
    /// teaches says so.
    std::function<float(const BoxBase&)> findPlaceToWait;
    static constexpr float Nowhere = std::numeric_limits<float>::infinity();
    engine::Event<NoteRef> onWait;
    float PlaceToWait(const BoxBase& note) const;
    /// A long frame may have brought it out of reach: the song goes back to where it should have stood.
    void WaitFor(NoteRef note);

    /// The song and all that moves around it, behind a menu or a question.
    void StandStill();
    void PauseStageVideos();
    void PlayStageVideos();
    void RestoreAnimators();
    void OnAudioChangeConfirmed();
    /// Hidden while the delay is measured in a pause.
    void ShowStage(bool isShown);

    std::map<uint64_t, float> pausedAnimatorSpeeds; ///< by instance
    long playedFrame = -1;                          ///< the last one whose presses were taken

private:
    float hiddenAt = 0; ///< seconds of the song
};

} // namespace rvx
