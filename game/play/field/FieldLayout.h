/// Fits the cameras, the stage and the tap area to the window.
#pragma once

#include "game/play/PlayPart.h"

namespace rvx {

class FieldLayout : public PlayPart {
public:
    using PlayPart::PlayPart;

    void FollowWindow();
    void FindTapAreas();
    void MoveNotesWithTapArea(); ///< moves the notes after the tap area has moved, even if the play is paused
    void PlaceAtScreenEdges();   ///< moves objects of the stage that belong to an edge of the screen
    void UpdateMapSize();
    void SetMapZoom(float zoom, float duration);

    float FittedSize(float aspect) const; ///< size of the lanes' camera
    float MapHeight(float aspect) const;  ///< height that the stage's camera shows, relative to the designed height
    float StageScale(float cameraSize) const;
    /// If the window is wide enough, shows the stage larger, with the singers beside the lanes. Must be called again
    /// for another stage.
    void ArrangeForWindowWidth();
    void KeepFloorAboveTapArea(); ///< keeps the stage's floor above the tap area, even if the stage is shown larger
    float LeastMapSize() const;   ///< lower limit for the size of the stage's camera
    /// Returns the share of the screen's height that lies below a point so many units above the middle of the targets.
    float ShareBelow(float aboveTargets) const;
    bool IsLying() const { return designAspect > 1; } ///< the play is designed for a screen that is wider than high

    float designAspect = 9 / 16.0f; ///< aspect ratio of the screen for which the scene is designed
    float designSize = 5;           ///< size of the lanes' camera on this screen
    float designMapSize = 5;        ///< size of the stage's camera on this screen
    float zoomOut = 1;              ///< factor for the fitted size of the lanes' camera
    float leastMapHeight = 0;       ///< lower limit for MapHeight on broad screens
    float fittedAspect = 0;         ///< aspect ratio to which the cameras are fitted; 0: not fitted yet
    float mapBaseScale = 0;         ///< scale of the stage as designed
    float mapScale = 1;             ///< factor that the song has set; negative values divide
    bool isNear = false;            ///< the stage is shown larger, with its singers beside the lanes

private:
    float MapSize() const;
    float ShareBelowDeck() const;

    float fittedBreadth = 1; ///< width of the window relative to the screen in it
    float mapCameraLift = 0; ///< how far KeepFloorAboveTapArea has moved up the stage's camera
};

} // namespace rvx
