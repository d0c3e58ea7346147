// Changes to a stage's cast: characters that the player has chosen, exchanged sides, events of the song.
#include "engine/object/World.h"
#include "game/core/AppUtils.h"
#include "game/data/DebugLog.h"
#include "game/data/LevelState.h"
#include "game/sound/BPMTick.h"
#include "game/stage/IRunningPlay.h"
#include "game/stage/MapData.h"

namespace rvx {

using namespace engine;

// Exchanges the roles of the two sides. Only the references and lists change hands; no character
// is moved on the stage here. Each side is told the role it had before the exchange, so `turn` has
// to run before the swaps.
void MapData::SwapCharacter()
{
    if (!myPlayer || !opPlayer)
        return; // a single singer has nobody to swap with
    auto turn = [](const CharacterRef& main, const Characters& side, CharacterRole role) {
        if (main)
            main->SetSwapDirection(role);
        for (const CharacterRef& character : side)
            if (character)
                character->SetSwapDirection(role);
    };
    turn(myPlayer, myPlayers, CharacterRole::Boyfriend);
    turn(opPlayer, opPlayers, CharacterRole::Opponent);

    // The current singers are set again too. Otherwise the one that GetPlayers noted for the last
    // note would stay on the side it has just left.
    std::swap(myPlayer, opPlayer);
    std::swap(myPlayers, opPlayers);
    currentMyPlayer = myPlayer;
    currentOpPlayer = opPlayer;
}

/// Returns the scale for a character that takes the place of another one. Mirrors it if the two were drawn facing
/// different ways.
static Vec3 ScaleInPlaceOf(const Character& character, const Character& other, Vec3 otherScale)
{
    // For example, selection scales of 0.5 for the new character and 1 for the old one, whose
    // local scale is (2, 2), give (1, 1), or (-1, 1) if they face different ways. An old scale of
    // 0 counts as a ratio of 1, which avoids a division by zero.
    float ratio =
        other.characterSelectionScale != 0 ? character.characterSelectionScale / other.characterSelectionScale : 1;
    float side = character.isBoyfriendPrefab == other.isBoyfriendPrefab ? 1 : -1;
    return {ratio * side * otherScale.x, ratio * otherScale.y, 0};
}

// Exchanges the places of two characters on the stage: parent, foot position, sorting order and
// object name. The sides they sing for stay the same. Neither reference may be null.
void MapData::SwapCharacter(CharacterRef first, CharacterRef second, bool isKeepScale)
{
    // Both places are recorded before either character moves. Without that, the second one would
    // be given the place that the first has just taken, which is its own.
    struct Place {
        explicit Place(Character& character)
            : foot(character.GetFootPosition()), scale(character.GetTransform().LocalScale()),
              order(character.GetSortingOrder()), parent(character.GetObject().Parent()), name(character.Name())
        {}
        Vec3 foot, scale;
        int order;
        ObjectRef parent;
        std::string name;
    };
    auto move = [&](Character& character, const Character& other, const Place& place) {
        character.GetObject().SetParent(place.parent);
        Vec3 own = character.GetTransform().LocalScale();
        // With `isKeepScale` the size is fitted to the place. Otherwise the character keeps its
        // own size and is mirrored, so (1.5, 1.5) becomes (-1.5, 1.5).
        character.GetTransform().SetLocalScale(isKeepScale ? ScaleInPlaceOf(character, other, place.scale)
                                                           : Vec3(-own.x, own.y, 0));
        // Comes after the scale, because a foot that hangs below the figure shifts when the figure
        // is scaled.
        character.SetPosition(place.foot);
        character.SetSortingOrder(place.order);
        character.GetObject().name = place.name;
    };
    // Must come before the places are recorded, since they include the sorting order of the loaded
    // parts.
    first->LoadSpriteRenderer();
    second->LoadSpriteRenderer();
    Place ofFirst(*first), ofSecond(*second);
    move(*first, *second, ofSecond);
    move(*second, *first, ofFirst);
}

// Tells whether Dress can handle a character: it is drawn with sprites, and the first picture
// found sits directly below its object. A picture on the object itself or deeper down doesn't
// count.
bool MapData::IsValidCharacterFormat(const Character& character)
{
    Ref<SpriteRenderer> sprite = character.GetObject().GetInChildren<SpriteRenderer>(true);
    if (character.GetArt() == Character::Art::Sprites && sprite &&
        sprite->GetObject().Parent() == Ref<Object>(&character.GetObject()))
        return true;
    DebugLog::Log("Character invalid format :: {}", character.Name()); // normal: most have a picture for each limb
    return false;
}

// Puts the chosen character in the place of the stage's own. Just one of the two objects survives:
// Dress keeps the stage's character, Replace keeps the chosen one. Callers must not go on using
// the other.
void MapData::ChangeCharacterInfo(CharacterRef stageCharacter, CharacterRef chosen, CharacterRole role)
{
    // Saved first, because Dress overwrites the public fields and Replace destroys the old object.
    // Notes find their singers by these tags, so the survivor must carry those of the stage.
    std::string tag = stageCharacter->tag;
    std::vector<std::string> tags = stageCharacter->tags;
    CharacterRef present = chosen;
    if (IsValidCharacterFormat(*stageCharacter) && IsValidCharacterFormat(*chosen)) {
        Dress(*stageCharacter, *chosen);
        present = stageCharacter;
    } else {
        Replace(stageCharacter, chosen, role);
    }
    present->SetSwapDirection(role);
    present->tag = tag;
    present->tags = tags;
}

// Gives the stage's character the look of the chosen one and destroys the latter. References to
// the stage's character stay valid, so the sides need no update. Both must have passed
// IsValidCharacterFormat, because their pictures are used without a check for null.
void MapData::Dress(Character& character, Character& chosen)
{
    Object& object = character.GetObject();
    ObjectRef parent = object.Parent(), foot = character.footTranform;
    Ref<Animator> animator = character.animator;

    // The foot keeps its place in the world while the figure around it takes another size.
    if (foot)
        foot->SetParent(parent);
    // The name of the picture's object is taken over along with the controller, so that the
    // controller meets the child under the name it had below `chosen`.
    object.GetInChildren<SpriteRenderer>(true)->GetObject().name =
        chosen.GetObject().GetInChildren<SpriteRenderer>(true)->Name();
    if (animator && chosen.animator)
        animator->controller = chosen.animator->controller;
    // Must run before the fields are copied. Afterwards both characters would have the same
    // selection scale and direction, and the result would be neither resized nor mirrored.
    object.transform.SetLocalScale(ScaleInPlaceOf(chosen, character, object.transform.LocalScale()));
    chosen.GetObject().SetParent(parent);
    chosen.GetTransform().SetLocalScale(object.transform.LocalScale());
    if (foot)
        foot->SetParent(&object);
    // `chosen` serves as a gauge here: with the same parent and scale, it is placed by its foot,
    // and the stage's character then takes over the resulting position. This allows for figures
    // whose feet lie at different distances from their origin.
    chosen.SetPosition(character);
    object.transform.SetPosition(chosen.GetTransform().Position());

    AppUtils::CopyPublicFields(chosen, character);
    character.SetFootTransform(chosen.footTranform);
    // Restores the character's own animator, because the copied field may refer to that of
    // `chosen`, which is destroyed below.
    character.animator = animator;
    character.LoadSpriteRenderer();
    DestroyNow(&chosen.GetObject());
}

// Puts the chosen object itself on the stage and destroys the old one. This works for any kind of
// art, but the side's references have to be changed as well.
void MapData::Replace(const CharacterRef& old, const CharacterRef& chosen, CharacterRole role)
{
    chosen->GetObject().SetParent(old->GetObject().Parent());
    chosen->GetTransform().SetLocalScale(ScaleInPlaceOf(*chosen, *old, old->GetTransform().LocalScale()));
    chosen->SetPosition(*old);
    chosen->LoadSpriteRenderer(); // because a character that was never active doesn't know its parts yet
    chosen->SetSortingOrder(old->GetSortingOrder());
    chosen->offsetShowCam = old->offsetShowCam; // belongs to the place on the stage, not to the singer
    chosen->GetObject().name = old->Name();
    chosen->GetObject().SetActive(true);

    // `std::tie` yields references, so the assignments below change the fields of MapData
    // themselves. Roles other than the first two go to the girlfriend's side.
    auto [main, side] = role == CharacterRole::Boyfriend  ? std::tie(myPlayer, myPlayers)
                        : role == CharacterRole::Opponent ? std::tie(opPlayer, opPlayers)
                                                          : std::tie(girlFriendPlayer, girlFriendPlayers);
    // `old` must not refer to the main field or to an element of the list, because it is still
    // read after both have changed. ChangeCharacterInfo passes its own copy.
    main = chosen;
    std::erase(side, old);
    side.push_back(chosen);
    DestroyNow(&old->GetObject());
}

// Events of the song

static bool PlaysOpponent() { return ILevelState::current && ILevelState::current->IsSwapCharacter(); }

// Makes the object's character the main and the current singer of a side. Without a character it
// returns false and changes nothing. The side's list stays as it is, so a tag that matches a
// listed singer still leads to that one.
bool MapData::BringToFore(ObjectRef object, CharacterRef& place, CharacterRef& current)
{
    CharacterRef character = object->Get<Character>();
    if (!character) {
        LogWarning("There is no singer to change to");
        return false;
    }
    if (place)
        place->ResetSpritePosition();
    place = current = character;
    if (Ref<BPMTick> beat = IRunningPlay::Get()->Beat())
        beat->Add(object);
    return true;
}

// The event means the player's side as the song sees it. While the user plays the opponent, the
// sides are exchanged and that singer is kept in the opponent's fields. Does nothing without an
// object or a running play.
void MapData::ChangeMyPlayerInMap(ObjectRef object)
{
    if (!object || !IRunningPlay::Get())
        return;
    DebugLog::Log("ChangeMyPlayerInMap {}", object->name);
    if (PlaysOpponent() ? BringToFore(object, opPlayer, currentOpPlayer)
                        : BringToFore(object, myPlayer, currentMyPlayer))
        IRunningPlay::Get()->ShowSingers();
}

// Mirrors ChangeMyPlayerInMap: with exchanged sides, the song's opponent is kept in the player's
// fields.
void MapData::ChangeOpPlayerInMap(ObjectRef object)
{
    if (!object || !IRunningPlay::Get())
        return;
    DebugLog::Log("ChangeOpPlayerInMap {}", object->name);
    if (PlaysOpponent() ? BringToFore(object, myPlayer, currentMyPlayer)
                        : BringToFore(object, opPlayer, currentOpPlayer))
        IRunningPlay::Get()->ShowSingers();
}

// The girlfriend belongs to neither of the exchanged sides, so no case for swapped roles is
// needed.
void MapData::ChangeGirlfriendInMap(ObjectRef object)
{
    if (!object || !IRunningPlay::Get())
        return;
    DebugLog::Log("ChangeGirlfriendInMap {}", object->name);
    BringToFore(object, girlFriendPlayer, currentGirlFriendPlayer);
}

} // namespace rvx
