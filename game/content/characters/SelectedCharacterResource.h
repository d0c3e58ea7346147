/// Who sings and dances: the player's choice for each of the three roles.
///
///     Routine load = SelectedCharacterResource::Instance().Boyfriend()->Load(this);
#pragma once

#include "game/content/characters/CharacterResourceLoader.h"
#include "game/content/characters/ResourceManager.h"
#include "game/core/Singleton.h"

namespace rvx {

class SelectedCharacterResource : public NewestSingleton<SelectedCharacterResource> {
public:
    using CollectionRef = ResourceManager::CollectionRef;

    void Describe(engine::Describer&);

    engine::AssetRef<ResourceManager> resourceManager;
    CollectionRef boyfriends, girlfriends, opponents;
    std::vector<engine::AssetRef<CharacterResource>> customCharacters; ///< made by players, from the server's list

    // Remembered until the choice changes. A character that nobody knows any more is an empty one.
    CharacterLoaderRef Boyfriend();
    CharacterLoaderRef Girlfriend();
    CharacterLoaderRef Opponent();
    void SetBoyfriend(CharacterLoaderRef loader) { boyfriendLoader = std::move(loader); }
    void SetGirlfriend(CharacterLoaderRef loader) { girlfriendLoader = std::move(loader); }
    void SetOpponent(CharacterLoaderRef loader) { opponentLoader = std::move(loader); }
    /// The next play loads them anew.
    void ResetSelectedCharacter();

    /// Puts the one at this place in use; -1 is any but the first. False when there is no choice.
    bool RandomBoyfriendSelect(int index);
    bool RandomGirlfriendSelect(int index);
    bool RandomOPSelect(int index);

    /// 0 boyfriend, 1 girlfriend, 2 opponent; -1 when nobody in use has the id.
    int GetSelectedCharacterType(std::string_view id);
    CollectionRef GetCollection(std::string_view name) const;

    /// Of a character made by players: from the server's list, else from this device.
    std::shared_ptr<CharacterGifData> GetCharacterGifData(const std::string& id) const;
    /// The server's list. Entries that can't be read are left out; false when it is no list.
    bool TakeCustomCharacters(std::string_view json);

    // The lists from the server take the place of the present ones. All end in every case.
    engine::Routine LoadResourceManagerCor(); ///< from what was downloaded before, however old
    engine::Routine LoadCustomCharacterCor();
    engine::Routine DownloadResourceManagerCor(); ///< newer ones, unless those are new
    engine::Routine DownloadCustomCharacterCor();
    void DeleteAllDownloadedAssetFiles();

protected:
    void OnSingletonCreated() override;

private:
    struct Role;
    static const Role TheBoyfriend, TheGirlfriend, TheOpponent;

    CollectionRef Collection(const Role& role);
    CharacterLoaderRef Choice(const Role& role);
    bool RandomSelect(const Role& role, int index);
    std::function<void(std::string)> TakeCustomList();
    static engine::Routine Adopt(engine::Ref<SelectedCharacterResource> self, engine::Routine load);

    CharacterLoaderRef boyfriendLoader, girlfriendLoader, opponentLoader;
};

} // namespace rvx
