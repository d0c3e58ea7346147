#include "game/play/stage/Doubles.h"

#include "engine/object/World.h"
#include "game/content/characters/CharacterResource.h"

namespace rvx {

using namespace engine;

/// Singers are compared by their icons. Those made of GIF files may have no icon, but they always come from the
/// player's choice, so their ids are compared.
static bool IsSame(const Character& a, const Character& b)
{
    if (a.GetArt() != Character::Art::Gif && b.GetArt() != Character::Art::Gif)
        return a.icon && a.icon == b.icon;
    const auto first = std::dynamic_pointer_cast<const CharacterResource>(a.characterResource);
    const auto second = std::dynamic_pointer_cast<const CharacterResource>(b.characterResource);
    return first && second && first->Id() == second->Id();
}

/// Puts a copy of the leaving singer into the other place. The original may still be needed until the newcomer has
/// arrived. If nobody leaves, the place becomes empty.
static void TakeOver(MapData& stage, const Ref<Character>& leaving, const CastPlace& place)
{
    Ref<Character>& there = stage.*place.singer;
    if (leaving) {
        const bool isShown = there->GetObject().IsActive();
        const bool isOnTheRight = there->isSwapCharacter != there->isBoyfriendPrefab;
        const Ref<Object> copy = Instantiate(Ref<Object>(&leaving->GetObject()));
        stage.ChangeCharacterInfo(there, copy->Get<Character>(), place.role);
        if (place.role != CharacterRole::Girlfriend) // player and opponent may have swapped their sides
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
