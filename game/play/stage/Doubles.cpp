#include "game/play/stage/Doubles.h"

#include "engine/object/World.h"
#include "game/content/characters/CharacterResource.h"

namespace rvx {

using namespace engine;

/// Singers are known by their faces. Those made of GIF files may lack one, but are always chosen.
static bool IsSame(const Character& a, const Character& b)
{
    if (a.GetArt() != Character::Art::Gif && b.GetArt() != Character::Art::Gif)
        return a.icon && a.icon == b.icon;
    const auto first = std::dynamic_pointer_cast<const CharacterResource>(a.characterResource);
    const auto second = std::dynamic_pointer_cast<const CharacterResource>(b.characterResource);
    return first && second && first->Id() == second->Id();
}

/// Who leaves may still be needed where he stands until the newcomer is there: a copy goes.
static void TakeOver(MapData& stage, const Ref<Character>& leaving, const CastPlace& place)
{
    Ref<Character>& there = stage.*place.singer;
    if (leaving) {
        const bool isShown = there->GetObject().IsActive();
        const bool isOnTheRight = there->isSwapCharacter != there->isBoyfriendPrefab;
        const Ref<Object> copy = Instantiate(Ref<Object>(&leaving->GetObject()));
        stage.ChangeCharacterInfo(there, copy->Get<Character>(), place.role);
        if (place.role != CharacterRole::Girlfriend) // the two others may have exchanged their parts
            there->isSwapCharacter = isOnTheRight != there->isBoyfriendPrefab;
        there->GetObject().SetActive(isShown);
    } else {
        std::erase(stage.*place.all, there);
        DestroyNow(&there->GetObject());
    }
}

bool MakeRoom(MapData& stage, const Character& newcomer, const CastPlace& place)
{
    for (const CastPlace& other : CastPlaces) {
        const Ref<Character> there = stage.*other.singer;
        if (other.role == place.role || !there || !IsSame(*there, newcomer))
            continue;
        if (there->characterResource)
            return false;
        TakeOver(stage, stage.*place.singer, other);
    }
    return true;
}

} // namespace rvx
