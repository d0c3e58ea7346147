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
    /// In a wide window the stage comes near, and its singers stand beside the lanes.
    void UseRoom();
    void SpreadCast(); ///< again when another stage comes

    float designAspect = 9 / 16.0f; ///< of the screen for which the scene is laid out
    float designSize = 5;           ///< of the lanes' camera on it
    float zoomOut = 1;              ///< of the lanes' camera, once it fits
    float leastMapHeight = 0;       ///< how low the stage's picture may get on broad screens
    float fittedAspect = 0;         ///< of the screen; 0: the cameras aren't fitted yet
    float mapBaseScale = 0;         ///< of the stage, as it is laid out
    float mapScale = 1;             ///< as the song wants it; below 0 a divisor
    float room = 0;                 ///< beside the lanes, as the stage uses it; 1: the singers have enough

private:
    float MapSize() const;
    float RoomBesideLanes() const;
};

} // namespace rvx
