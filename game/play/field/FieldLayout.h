/// Follows the window and the zoom of the stage.
#pragma once

#include "game/play/PlayPart.h"

namespace rvx {

class FieldLayout : public PlayPart {
public:
    using PlayPart::PlayPart;

    void FollowWindow();
    void FindTapAreas();
    void TakeNotesAlong();     ///< the tap area has moved; also while the play stands
    void PlaceAtScreenEdges(); ///< the things of the stage that belong there
    void UpdateMapSize();
    void SetMapZoom(float zoom, float duration);

    float FittedSize(float aspect) const; ///< of the lanes' camera
    float MapHeight(float aspect) const;  ///< that the stage's camera sees, as a share of the usual
    float StageScale(float cameraSize) const;
    /// In a wide window the stage comes near, and its singers stand beside the lanes. Again when another stage comes.
    void UseRoom();
    void HoldDeck();            ///< above the targets, however near the stage is
    float LeastMapSize() const; ///< of the stage's camera

    float designAspect = 9 / 16.0f; ///< of the screen for which the scene is laid out
    float designSize = 5;           ///< of the lanes' camera on it
    float designMapSize = 5;        ///< of the stage's camera on it
    float zoomOut = 1;              ///< of the lanes' camera, once it fits
    float leastMapHeight = 0;       ///< how low the stage's picture may get on broad screens
    float fittedAspect = 0;         ///< of the screen; 0: the cameras aren't fitted yet
    float mapBaseScale = 0;         ///< of the stage, as it is laid out
    float mapScale = 1;             ///< as the song wants it; below 0 a divisor
    bool isNear = false;            ///< the stage: its singers stand beside the lanes

private:
    float MapSize() const;
    float ShareBelowDeck() const;

    float fittedBreadth = 1; ///< of the window, in screens
    float mapCameraLift = 0; ///< for the deck's sake, above the camera's own height
};

} // namespace rvx
