// Appearance of notes: the pictures and colours of the lanes, and the drawing order.
#include "engine/view/ImageAnimate.h"
#include "game/data/GameConfig.h"
#include "game/play/GameController.h"
#include "game/play/notes/BoxBase.h"
#include "game/play/notes/NoteSpriteList.h"

namespace rvx {

using namespace engine;

// The place in this list is the lane, so the order mustn't change.
const std::array<std::string_view, 4> BoxBase::colorList{"purple", "blue", "green", "red"};

namespace {

/// One of the three parts of a note, with its pictures for the player's and for the opponent's notes.
struct Part {
    // Pointers to members let one loop treat the head, the line and the cap alike.
    Ref<SpriteRenderer> BoxBase::* renderer;
    // Index 0 is for the player's pictures and 1 for the opponent's, here and in frames.
    BoxBase::SpriteList BoxBase::* sprites[2];
    NoteSpriteList::Frames NoteSpriteList::* frames[2];
};

// baseSortingOrders is filled and read by the index in this table, so both have the same order.
constexpr Part Parts[] = {
    {&BoxBase::icon,
     {&BoxBase::iconSpriteList, &BoxBase::iconSpriteListOpponent},
     {&NoteSpriteList::iconSpriteList, &NoteSpriteList::iconSpriteListOpponent}},
    {&BoxBase::line,
     {&BoxBase::lineSpriteList, &BoxBase::lineSpriteListOpponent},
     {&NoteSpriteList::lineSpriteList, &NoteSpriteList::lineSpriteListOpponent}},
    {&BoxBase::lineEnd,
     {&BoxBase::lineEndSpriteList, &BoxBase::lineEndSpriteListOpponent},
     {&NoteSpriteList::lineEndSpriteList, &NoteSpriteList::lineEndSpriteListOpponent}},
};

// Returns false if the part can't be animated or has no frames for the lane. The caller then uses
// the still picture.
bool ShowMoving(SpriteRenderer& renderer, const NoteSpriteList::Frames& frames, size_t lane)
{
    Ref<ImageAnimate> animation = renderer.Get<ImageAnimate>();
    if (!animation || lane >= frames.size())
        return false;
    animation->UpdateSpriteList(frames[lane].sprites);
    animation->Play();
    return true;
}

} // namespace

void BoxBase::ApplyLaneSprites()
{
    // Opponent's notes take the player's pictures if the GameController says that both look the
    // same.
    const size_t lookIndex = LaneIndex(), side = !isOpponent || gameController->IsOpNoteSameWithPlayer() ? 0 : 1;
    const Ref<NoteSpriteList> moving = Get<NoteSpriteList>();
    for (const Part& part : Parts) {
        const Ref<SpriteRenderer>& renderer = this->*part.renderer;
        if (!renderer)
            continue;
        renderer->visible = isShowNote;
        if (moving && ShowMoving(*renderer, (*moving).*part.frames[side], lookIndex))
            continue;
        // A lane without a picture keeps the one that the part shows now.
        if (const SpriteList& sprites = this->*part.sprites[side]; lookIndex < sprites.size())
            renderer->SetSprite(sprites[lookIndex]);
    }
}

// isOpponent is changed only while the pictures are chosen, since ApplyLaneSprites reads it. It is
// restored because scoring and misses depend on it too.
void BoxBase::UpdateNoteSprite(bool asOpponent)
{
    const bool wasOpponent = std::exchange(isOpponent, asOpponent);
    ApplyLaneSprites();
    isOpponent = wasOpponent;
}

/// If two players share the screen, shows notes that rise only in the upper part, and the others only in the lower
/// part.
void BoxBase::ApplyMask()
{
    if (!gameController->isTwoJivlerMode)
        return;
    for (const Part& part : Parts)
        if (const Ref<SpriteRenderer>& renderer = this->*part.renderer)
            renderer->maskMode = isNoteDownToUp ? MaskMode::Inside : MaskMode::Outside;
}

void BoxBase::TurnRound()
{
    isNoteDownToUp = !isNoteDownToUp;
    ApplyMask();
    if (!lineObj)
        return;
    // The sign of the vertical scale holds the direction in which the body stretches from the
    // head. Reversing it turns the body and keeps the length that is left of a hold.
    const Vec3 body = lineObj->transform.LocalScale();
    lineObj->transform.SetLocalScale({body.x, -body.y, body.z});
}

void BoxBase::ApplyLaneColor()
{
    if (LaneIndex() >= customColors.size())
        return;
    for (const Part& part : Parts)
        if (const Ref<SpriteRenderer>& renderer = this->*part.renderer)
            renderer->color = customColors[LaneIndex()].WithAlpha(renderer->color.a);
}

void BoxBase::ApplySortingOrder()
{
    constexpr int PlayerInFront = 5;
    const int offset = (boxBaseData ? boxBaseData->offsetSortingOrder : 0) + (isOpponent ? 0 : PlayerInFront);
    // The template's values are recorded once, at the first use. With a base of 10, a chart offset
    // of 2 and 5 for the player, each use gives 17; adding to the current value would give 24 the
    // second time. Absent parts get a 0, so that the indices still match Parts.
    if (baseSortingOrders.empty())
        for (const Part& part : Parts)
            baseSortingOrders.push_back(this->*part.renderer ? (this->*part.renderer)->sortingOrder : 0);
    for (size_t i = 0; i < std::size(Parts); ++i)
        if (const Ref<SpriteRenderer>& renderer = this->*Parts[i].renderer)
            renderer->sortingOrder = baseSortingOrders[i] + offset;
}

void BoxBase::SetSprite(const SpriteTable& table, bool isLong)
{
    auto key = [](size_t lane, std::string_view part) { return std::string(colorList[lane]) + std::string(part); };
    // The first lane's head serves as the test: without it the table isn't used, and the note
    // keeps its pictures.
    if (!table.contains(key(0, "0000")))
        return;
    auto take = [&](SpriteList& sprites, Ref<SpriteRenderer> renderer, auto&& keyOf) {
        // Lanes that the skin lacks keep their earlier pictures, because resize preserves them and
        // only names that are found are replaced.
        sprites.resize(colorList.size());
        for (size_t lane = 0; lane < colorList.size(); ++lane)
            if (auto found = table.find(keyOf(lane)); found != table.end())
                sprites[lane] = found->second;
        // Shows the first lane for now. ApplyLaneSprites chooses by the real lane.
        if (renderer)
            renderer->SetSprite(sprites[0]);
    };
    take(iconSpriteList, icon, [&](size_t lane) { return key(lane, "0000"); });
    if (!isLong)
        return;
    take(lineSpriteList, line, [&](size_t lane) { return key(lane, " hold piece0000"); });
    // Note skins misspell the name of the first lane's cap.
    take(lineEndSpriteList, lineEnd,
         [&](size_t lane) { return lane == 0 ? "pruple end hold0000" : key(lane, " hold end0000"); });
}

// Whether a note is long depends on lengthNote, so this has to be called after initBox has set it.
void BoxBase::setScaleBox(float size)
{
    if (IsLongNote())
        return SetScaleBoxForLongNote(size);
    // For short notes the size doesn't affect the drawing, but MissLimit uses it.
    sizeY = size;
    const float scale = GameConfig::DEFAULT_BOX_SIZE * GameConfig::NOTE_SCALE_RATIO;
    GetTransform().SetLocalScale({scale, scale, 0});
}

} // namespace rvx
