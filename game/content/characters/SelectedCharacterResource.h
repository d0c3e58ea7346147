/// The player's choice of a character for each of the three roles.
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

    // Return the chosen character. It is cached until one of the functions below sets or resets it, except for GIF
    // characters in the roles of girlfriend and opponent. If the character doesn't exist any more, this is an
    // EmptyCharacterResource
    CharacterLoaderRef Boyfriend();
    CharacterLoaderRef Girlfriend();
    CharacterLoaderRef Opponent();
    void SetBoyfriend(CharacterLoaderRef loader) { boyfriendLoader = std::move(loader); }
    void SetGirlfriend(CharacterLoaderRef loader) { girlfriendLoader = std::move(loader); }
    void SetOpponent(CharacterLoaderRef loader) { opponentLoader = std::move(loader); }
    /// Forgets the loaded characters, so that the next play loads them again.
    void ResetSelectedCharacter();

    /// Chooses the character at this index of the collection. -1 chooses a random one, except the first. Returns false
    /// if the collection has fewer than two characters.
    bool RandomBoyfriendSelect(int index);
    bool RandomGirlfriendSelect(int index);
    bool RandomOPSelect(int index);

    /// Returns the role for which this character is chosen: 0 boyfriend, 1 girlfriend, 2 opponent, or -1 if it isn't
    /// chosen.
    int GetSelectedCharacterType(std::string_view id);
    CollectionRef GetCollection(std::string_view name) const;

    /// Returns the data of a character that players have made, from the server's list or else from this device.
    std::shared_ptr<CharacterGifData> GetCharacterGifData(const std::string& id) const;
    /// Reads the server's list. Leaves out entries that can't be read. Returns false if the text isn't such a list.
    bool TakeCustomCharacters(std::string_view json);

    // Replace the present lists by those from the server. The routines also end if this fails
    engine::Routine LoadResourceManagerCor(); ///< from the copy that was downloaded before, however old it is
    engine::Routine LoadCustomCharacterCor();
    engine::Routine DownloadResourceManagerCor(); ///< downloads newer lists, unless the copies are new enough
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
