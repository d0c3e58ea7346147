#include "game/online/backup/BackupDataCollection.h"

#include "engine/base/Settings.h"
#include "engine/object/Describe.h"
#include "game/content/characters/SelectedCharacterResource.h"
#include "game/content/cosmetics/SelectedCosmetics.h"
#include "game/data/ApplicationStorageFactory.h"
#include "game/data/PlayerDataPrefs.h"
#include "game/levels/LevelController.h"

namespace rvx {

using namespace engine;

DESCRIBE(BackupDataCollection)
{
    BASES(ExtendedRequest)
    FIELDS(backupDatas, backupDataId)
}

namespace {

using Ids = std::vector<std::string>;

/// Things of one kind that the player can own, and the one in use.
struct Belongings {
    const char* prefix;
    Ids (*ids)();
};

Ids IdsOf(const IResourceCollection* looks)
{
    Ids ids;
    for (size_t i = 0; looks && i < looks->Count(); ++i)
        if (const AssetRef<CustomObjectResource> look = looks->Item(i))
            ids.push_back(look->Id());
    return ids;
}
template<class Service> Ids Looks() { return IdsOf(Service::Instance().Collection().get()); }

Ids Characters(std::string_view role)
{
    Ids ids;
    if (const auto collection = SelectedCharacterResource::Instance().GetCollection(role))
        for (const AssetRef<CharacterResource>& character : collection->characterResources)
            ids.push_back(character->Id());
    return ids;
}

constexpr Belongings BeforeSongs[] = {{"GF-", [] { return Characters("girlfriends"); }},
                                      {"", [] { return Characters("boyfriends"); }},
                                      {"OP-", [] { return Characters("opponents"); }}};
constexpr Belongings BehindSongs[] = {{"healthbar-", Looks<SelectedHealthBarResource>},
                                      {"toucheffect-", Looks<SelectedTouchEffectResource>},
                                      {"combotext-", Looks<SelectedComboTextResource>},
                                      {"combotexteachturn-", Looks<SelectedComboTextEachTurnResource>},
                                      {"countdown-", Looks<SelectedCountDownStartGameResource>}};

class Collector {
public:
    std::vector<BackupData> found;

    void Add(std::string_view key, int typeCode)
    {
        if (std::optional<BackupData> entry = BackupData::Capture(key, typeCode))
            found.push_back(std::move(*entry));
    }
    void Add(const std::vector<BackupData>& entries) { found.insert(found.end(), entries.begin(), entries.end()); }
    void AddUnlock(std::string_view prefix, std::string_view id)
    {
        Add(PlayerDataPrefs::GetUnlockCharacterKey(prefix, id), TypeCode::Int32);
    }
    void AddInUse(std::string_view prefix) { Add(std::string(prefix) + "InUseCharacter", TypeCode::Text); }

    void Add(const Belongings& belongings)
    {
        for (const std::string& id : belongings.ids())
            AddUnlock(belongings.prefix, id);
        AddInUse(belongings.prefix);
    }

    void AddNotes()
    {
        for (const std::string& id : Looks<SelectedNoteResource>()) {
            AddUnlock("NOTE-", id);
            AddColors(id);
            for (int lane = 0; lane < 4; ++lane)
                AddColors(id + "_" + std::to_string(lane)); // as the colour picker writes them
        }
        AddInUse("NOTE-");
    }

    void AddSongs()
    {
        if (LevelController::ins)
            for (const SongRef& song : LevelController::ins->listSong) {
                AddUnlock("MAP-", song->id);
                AddUnlock("SONG-", song->id);
            }
        AddInUse("MAP-");
        AddInUse("SONG-");
    }

private:
    void AddColors(std::string_view colorKey)
    {
        for (const std::string& key : PlayerDataPrefs::GetNoteColorKeys(colorKey))
            Add(key, TypeCode::Float);
    }
};

} // namespace

void BackupDataCollection::Collect()
{
    Collector collector;
    for (const NonVolatineStorage* storage : ApplicationStorageFactory::Instance().EnumerateStorages())
        collector.Add(storage->GetBackupData());
    collector.Add(PlayerDataPrefs::EnumerateBackupData());
    for (const Belongings& kind : BeforeSongs)
        collector.Add(kind);
    collector.AddNotes();
    collector.AddSongs();
    for (const Belongings& kind : BehindSongs)
        collector.Add(kind);
    backupDatas = std::move(collector.found);
}

void BackupDataCollection::DeleteAllStored() const
{
    for (const BackupData& sent : backupDatas)
        if (const auto now = BackupData::Capture(sent.key, sent.typeCode); now && now->data == sent.data)
            sent.DeleteStored();
    StoredSettings().Save();
}

} // namespace rvx
