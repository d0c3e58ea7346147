// Finds the singers of a note, and their shadows.
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "game/chart/BoxBaseData.h"
#include "game/core/AppUtils.h"
#include "game/sound/BPMTick.h"
#include "game/stage/IRunningPlay.h"
#include "game/stage/MapData.h"
#include "game/stage/StageMarks.h"

#include <algorithm>

namespace rvx {

using namespace engine;

// Returns the active characters that have the tag as their own or among their further tags, in the
// order of the list. If none matches, or the tag is empty, the main singer stands in, even if
// inactive. The result is empty only if there is no main singer either.
static MapData::Characters FindByTag(const MapData::Characters& side, const MapData::CharacterRef& main,
                                     std::string_view tag)
{
    MapData::Characters found;
    for (const MapData::CharacterRef& character : side) {
        if (tag.empty() || !character || !character->GetObject().IsActiveInTree())
            continue;
        if (character->tag == tag || std::ranges::find(character->tags, tag) != character->tags.end())
            found.push_back(character);
    }
    if (found.empty() && main)
        found.push_back(main);
    return found;
}

MapData::Characters MapData::GetMyPlayer(std::string_view tag) const { return FindByTag(myPlayers, myPlayer, tag); }

MapData::Characters MapData::GetOpPlayer(std::string_view tag) const { return FindByTag(opPlayers, opPlayer, tag); }

MapData::Characters MapData::GetGirlFriendPlayer(std::string_view tag) const
{
    return FindByTag(girlFriendPlayers, girlFriendPlayer, tag);
}

// Each side falls back to its main singer on its own. A tag that matches just one opponent
// therefore also returns the main singers of the other two sides, if they exist.
MapData::Characters MapData::GetPlayer(std::string_view tag) const
{
    Characters all = GetMyPlayer(tag);
    for (const Characters& side : {GetOpPlayer(tag), GetGirlFriendPlayer(tag)})
        all.insert(all.end(), side.begin(), side.end());
    return all;
}

// Chooses the singers of a note and records the first one as the current singer of that side. The
// girlfriend's section takes precedence over `mustHitSection`, but only if the stage uses it and
// has a girlfriend.
MapData::Characters MapData::GetPlayers(const BoxBaseData& note)
{
    bool isGirlfriend = isUseGfSection && note.gfSection && girlFriendPlayer;
    Characters singers = isGirlfriend          ? GetGirlFriendPlayer(note.note_tag)
                         : note.mustHitSection ? GetMyPlayer(note.note_tag)
                                               : GetOpPlayer(note.note_tag);
    // The conditional expression yields the field itself, so the assignment goes to one of the
    // three. It happens before shadows are chosen, so the real character is recorded.
    if (!singers.empty())
        (isGirlfriend          ? currentGirlFriendPlayer
         : note.mustHitSection ? currentMyPlayer
                               : currentOpPlayer) = singers.front();
    return note.isMainNote || !hasCharacterShadow ? singers : GetSubPlayers(singers);
}

// Replaces characters by their shadows. Those without a shadow, or not drawn with sprites, sing
// themselves. Inactive ones are dropped, so the result can be shorter than the input.
MapData::Characters MapData::GetSubPlayers(const Characters& characters)
{
    Characters result;
    for (const CharacterRef& character : characters) {
        if (!character || !character->GetObject().IsActiveInTree())
            continue;
        if (!character->hasShadow || character->GetArt() != Character::Art::Sprites) {
            result.push_back(character);
            continue;
        }
        Ref<SubCharacter> shadow = ShadowOf(character);
        // Repeated on every call, because ShadowOf returns an existing shadow without updating it.
        shadow->CopyProperty(*character);
        result.push_back(shadow);
    }
    return result;
}

// Creates a shadow on first use and keeps it under the character's name. Characters that need
// separate shadows must therefore have different names.
Ref<SubCharacter> MapData::ShadowOf(const CharacterRef& character)
{
    // A new name adds an empty entry, which the assignment through this reference fills below.
    Ref<SubCharacter>& shadow = subCharactersHash[character->Name()];
    if (shadow)
        return shadow;

    Ref<Object> copy = Instantiate(Ref<Object>(&character->GetObject()), character->GetObject().Parent());
    if (Ref<ISingerTrail> trail = copy->Get<ISingerTrail>())
        DestroyNow(trail.As<Component>());
    Ref<Character> copied = copy->Get<Character>();
    shadow = copy->Add<SubCharacter>();
    // The clone still has a plain Character. Its fields go to the SubCharacter before that
    // component is destroyed.
    AppUtils::CopyPublicFields<Character>(*copied, *shadow);
    shadow->LoadSpriteRenderer();
    // One lower than the singer, for example 4 instead of 5, so that the shadow is drawn behind.
    shadow->SetSortingOrder(shadow->GetSortingOrder() - 1);
    // Each shadow needs its own copy of the tint, because it takes over the character's colour.
    if (auto tint = Resources::Load<RVXColor>("maps/ColorSubCharacter"))
        shadow->SetColor(std::make_shared<RVXColor>(*tint));
    DestroyNow(copied);
    copy->name = character->Name() + "_Sub";
    if (IRunningPlay* play = IRunningPlay::Get(); play && play->Beat())
        play->Beat()->Add(copy);
    return shadow;
}

} // namespace rvx
