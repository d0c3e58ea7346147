/*
 * Moves the singers of one role to another stage and destroys those they replace. BringSingers
 * notes where the new main singer stood, puts it in the old one's place, and lets its companions
 * follow by the change in its foot position and scale. The old singers go last, because the swap
 * still needs the one that stands there. The fields of the stage they came from are left as they
 * are.
 */
#include "game/stage/CastPlace.h"

#include "engine/object/World.h"

#include <cmath>

namespace rvx {

using namespace engine;

namespace {

/// The position and size of a character.
struct Standing {
    explicit Standing(const Character& singer)
        : foot(singer.GetFootPosition()), scale(singer.GetTransform().LocalScale())
    {}
    Vec3 foot, scale;
};

} // namespace

// A former scale of 0 has no ratio, so the companion's scale is then kept.
static float Ratio(float now, float before) { return before != 0 ? now / before : 1; }

/// Moves a character along with the main singer, so that it keeps its place beside it and its relative size.
static void Follow(Character& other, const Character& main, const Standing& before)
{
    // Both are read before the parent changes, since that can move the companion.
    const Standing now(main), own(other);
    const float x = Ratio(now.scale.x, before.scale.x), y = Ratio(now.scale.y, before.scale.y);
    const Vec3 beside = own.foot - before.foot;
    other.GetObject().SetParent(main.GetObject().Parent(), false);
    other.GetTransform().SetLocalScale({own.scale.x * x, own.scale.y * y, own.scale.z});
    // If the main singer shrinks from scale 2 to 1, a companion 4 units to its right ends 2 units
    // to its right. The absolute value keeps it on that side when the main singer is mirrored.
    other.SetPosition(now.foot + Vec3{beside.x * std::abs(x), beside.y * std::abs(y), 0});
}

static void TakePlaceOf(MapData& stage, const Ref<Character>& arriving, const Ref<Character>& standing)
{
    const std::string name = arriving->Name();
    if (standing) {
        stage.SwapCharacter(arriving, standing, true);
    } else {
        // With nobody to replace, the singer goes under the object named like its old parent, or
        // directly under the stage if there is none.
        const Ref<Object> place = stage.GetObject().Find(arriving->GetObject().Parent()->name);
        arriving->GetObject().SetParent(place ? place : Ref<Object>(&stage.GetObject()), false);
    }
    arriving->GetObject().name = name;
}

void BringSingers(MapData& stage, MapData& from, const CastPlace& place)
{
    const Ref<Character> arriving = from.*place.singer, standing = stage.*place.singer;
    if (!arriving && place.singer == PlayerPlace.singer) // a stage always needs a player
        return;
    MapData::Characters coming, leaving = stage.*place.all;
    // The list need not contain the main singer, so it is added to be destroyed too.
    leaving.push_back(standing);
    if (arriving) {
        // Must be taken before TakePlaceOf moves the singer, or Follow would see no change.
        const Standing before(*arriving);
        TakePlaceOf(stage, arriving, standing);
        coming.push_back(arriving);
        for (const Ref<Character>& other : from.*place.all)
            if (other && other != arriving) {
                Follow(*other, *arriving, before);
                coming.push_back(other);
            }
    }
    for (const Ref<Character>& singer : leaving)
        if (singer)
            DestroyNow(&singer->GetObject());
    // For roles other than the player, a missing singer ends here as null with an empty list,
    // which clears the role.
    stage.*place.singer = arriving;
    stage.*place.all = std::move(coming);
}

} // namespace rvx
