#include "game/play/stage/LyricsPlace.h"

#include "engine/object/Describe.h"
#include "engine/ui/Canvas.h"
#include "engine/view/Screen.h"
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
    if (!play || !canvas || play->fieldLayout.fittedAspect == 0 || play->fieldLayout.IsLying())
        return; // a play that lies places the words itself
    constexpr float Margin = 30;
    const Vec2 screen = canvas->GetTransform().Size();
    const Vec2 size{screen.x * Screen::WindowToScreenWidth() - 2 * Margin, text->transform.Size().y};
    if (size != text->transform.Size())
        text->transform.SetSize(size);
    if (!play->IsHasNoteDownToUp()) // otherwise notes come from below the targets, or a gun stands there
        PlaceBelowTargets(*play, screen.y);
}

void LyricsPlace::PlaceBelowTargets(const GameController& play, float screenHeight)
{
    constexpr float HalfTarget = 0.6f, TwoLines = 136, Farthest = 130;
    if (!usual)
        usual = *GetTransform().Shape();
    const float top = play.fieldLayout.ShareBelow(-HalfTarget) * screenHeight;
    const float room = top - (BannerArea::heightDevideWidth > 0 ? BannerArea::HeightOn(GetObject()) : 0);
    RectShape shape = *usual;
    if (room >= TwoLines) {
        shape.anchorMin.y = shape.anchorMax.y = 0;
        shape.sizeDelta.y = text->transform.Size().y;
        shape.anchoredPosition.y = top - std::min(room / 2, Farthest) + shape.sizeDelta.y * (shape.pivot.y - 0.5f);
    }
    if (shape.anchoredPosition != GetTransform().Shape()->anchoredPosition)
        GetTransform().SetShape(shape);
}

} // namespace rvx
