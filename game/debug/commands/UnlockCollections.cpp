// Unlocks all items of a collection.
#include "engine/base/Log.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/content/cosmetics/SelectedCosmetics.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/debug/commands/DebugList.h"
#include "game/levels/SongCatalog.h"

namespace rvx {

namespace {

using Ids = std::vector<std::string>;

// The role is a template argument, not a parameter, so each instance is a plain function without
// parameters and fits into `Kind::ids`.
template<SelectedCharacterResource::CollectionRef SelectedCharacterResource::* role> Ids Characters()
{
    Ids ids;
    // A missing collection gives an empty list, and empty entries are left out.
    if (const auto& collection = SelectedCharacterResource::Instance().*role)
        for (const auto& character : collection->characterResources)
            if (character)
                ids.push_back(character->Id());
    return ids;
}

// Does the same for services that each have their own singleton and collection. They are told
// apart by type, so the type is the template argument.
template<class Service> Ids Looks()
{
    Ids ids;
    if (const auto& collection = Service::Instance().Collection())
        for (const auto& look : collection->Collection())
            if (look)
                ids.push_back(look->Id());
    return ids;
}

// Serves two kinds: the map and the song of an entry have the same id and differ only in the
// prefix.
Ids Songs()
{
    Ids ids;
    if (const auto& catalog = SongCatalog::ins->songData)
        for (const SongRef& song : catalog->listSong)
            ids.push_back(song->id);
    return ids;
}

struct Kind {
    // Called when the kind is chosen, not when the table is built, so it reads the collections as
    // they are at that moment.
    Ids (*ids)();
    const char* prefix;
    const char* message;
};

using Chosen = SelectedCharacterResource;
// The position in this table is the number that the command takes: 0 for the boyfriends, 3 for the
// notes, 10 for the last row. A row inserted in the middle would shift the numbers after it, so
// new ones belong at the end.
constexpr Kind Kinds[] = {
    {Characters<&Chosen::boyfriends>, "", "Unlock all BF character"},
    {Characters<&Chosen::girlfriends>, "GF-", "Unlock all GF character"},
    {Characters<&Chosen::opponents>, "OP-", "Unlock all OP character"},
    {Looks<SelectedNoteResource>, "NOTE-", "Unlock all note theme"},
    {Songs, "MAP-", "Unlock all custom map"},
    {Songs, "SONG-", "Unlock all custom song"},
    {Looks<SelectedHealthBarResource>, "healthbar-", "Unlock all health bar"},
    {Looks<SelectedTouchEffectResource>, "toucheffect-", "Unlock all touch effect"},
    {Looks<SelectedComboTextResource>, "combotext-", "Unlock all combotext"},
    {Looks<SelectedCountDownStartGameResource>, "countdown-", "Unlock all count down start game"},
    {Looks<SelectedComboTextEachTurnResource>, "combotexteachturn-", "Unlock all combo text each turn"},
};

} // namespace

void DebugList::DebugUnlockAllCharacter(int kind)
{
    // With eleven rows, 0 to 10 are valid. Other numbers change nothing and log nothing.
    if (kind < 0 || kind >= int(std::size(Kinds)))
        return;
    const Kind& chosen = Kinds[kind];
    for (const std::string& id : chosen.ids())
        PlayerDataPrefs::SetUnlockFlag(chosen.prefix, id, 1);
    engine::LogInfo("{}", chosen.message);
}

} // namespace rvx
