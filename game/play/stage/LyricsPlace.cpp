/*
 * Fits the words of a song to the window in each frame. OnFrame picks one case: a lying layout
 * with rising notes changes only the width, while an upright one sets the width first and may then
 * move the words through PlaceMiddle. Sizes and positions are compared before they are set, so a
 * frame without a change sets nothing.
 */
#include "game/play/stage/LyricsPlace.h"

#include "engine/object/Describe.h"
#include "engine/ui/Canvas.h"
#include "engine/view/Camera.h"
#include "engine/view/Screen.h"
#include "game/levels/StoryWeeks.h"
#include "game/play/GameController.h"
#include "game/play/field/FieldLayout.h"
#include "game/ui/layout/BannerArea.h"

namespace rvx {

using namespace engine;

DESCRIBE(LyricsPlace)
{
    OPEN_CLASS()
    FIELDS(text)
}

void LyricsPlace::OnFrame()
{
    const Ref<GameController> play = GameController::THIS;
    const Ref<Canvas> canvas = Canvas::Of(GetObject());
    if (!play || !canvas || play->fieldLayout.fittedAspect == 0)
        return;
    if (play->fieldLayout.IsLying()) { // such a play places the words itself
        if (play->isNoteDownToUp)
            FitBetweenLanes(*play, canvas->GetTransform().Size().x);
        return;
    }
    if (IsLessonOfStory(play->songID))
        return; // the lesson shows keys and hands below the targets
    constexpr float Margin = 30;
    const Vec2 screen = canvas->GetTransform().Size();
    const Vec2 size{screen.x * Screen::WindowToScreenWidth() - 2 * Margin, text->transform.Size().y};
    if (size != text->transform.Size())
        text->transform.SetSize(size);
    if (!play->IsHasNoteDownToUp())
        PlaceBelowTargets(*play, screen.y);
    else if (!play->isNoteDownToUp) // a gun stands below the targets (with two players, the words are hidden)
        PlaceAboveSight(*play, screen.y);
}

/// Between the lanes of both singers, the words don't cover rising notes.
void LyricsPlace::FitBetweenLanes(GameController& play, float screenWidth)
{
    constexpr float HalfNote = 0.6f;
    auto across = [&](const Ref<Object>& lane, float aside) {
        return play.mainCamera->WorldToScreen(lane->transform.Position() + Vec3{aside, 0, 0}).x;
    };
    // The gap reaches from the last lane of one side to the first lane of the other, less half a
    // note at each end.
    const float left = across(play.GetDefaultBoxPos(false, true).back(), HalfNote);
    const float right = across(play.GetDefaultBoxPos(false, false).front(), -HalfNote);
    // WorldToScreen gives pixels, but sizes are in canvas units: 480 of 1920 pixels become 320 on
    // a canvas that is 1280 wide.
    const Vec2 size{(right - left) / float(Screen::Width()) * screenWidth, text->transform.Size().y};
    if (size != text->transform.Size())
        text->transform.SetSize(size);
}

void LyricsPlace::PlaceAboveSight(const GameController& play, float screenHeight)
{
    constexpr float HalfSight = 1, HalfLine = 34;
    // PlaceMiddle takes the middle of the words, so half a line is added to keep a single line
    // clear of the sight.
    PlaceMiddle(play.fieldLayout.ShareBelow(HalfSight) * screenHeight + HalfLine);
}

void LyricsPlace::PlaceMiddle(float height)
{
    RectShape shape = *GetTransform().Shape();
    shape.anchorMin.y = shape.anchorMax.y = 0;
    shape.sizeDelta.y = text->transform.Size().y;
    // Counted from the bottom edge, because both anchors are 0. For a height of 200 and words 100
    // high, a pivot of 0.5 gives 200 and a pivot of 1 gives 250.
    shape.anchoredPosition.y = height + shape.sizeDelta.y * (shape.pivot.y - 0.5f);
    if (shape.anchoredPosition != GetTransform().Shape()->anchoredPosition)
        GetTransform().SetShape(shape);
}

void LyricsPlace::PlaceBelowTargets(const GameController& play, float screenHeight)
{
    constexpr float HalfTarget = 0.6f, TwoLines = 136, Farthest = 130;
    // Must be kept before PlaceMiddle changes the shape, since the words return to it when the
    // room gets too small.
    if (!usual)
        usual = *GetTransform().Shape();
    const float top = play.fieldLayout.ShareBelow(-HalfTarget) * screenHeight;
    const float room = top - (BannerArea::heightDevideWidth > 0 ? BannerArea::HeightOn(GetObject()) : 0);
    // With a room of 200 the middle is 100 below the top, halfway down. From 260 on it stays 130
    // below.
    if (room >= TwoLines)
        PlaceMiddle(top - std::min(room / 2, Farthest));
    else if (usual->anchoredPosition != GetTransform().Shape()->anchoredPosition)
        GetTransform().SetShape(*usual);
}

} // namespace rvx
