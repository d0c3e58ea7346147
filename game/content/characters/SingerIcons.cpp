#include "game/content/characters/SingerIcons.h"

#include "game/content/characters/SelectedCharacterResource.h"
#include "game/data/ApplicationStorageFactory.h"

namespace rvx {

using engine::SpriteRef;

namespace {

struct Place {
    SpriteRef icon;
    bool isChosen = false;
};

/// The three characters on the stage of a song. The player's choices are applied in the same order as in the play. If a
/// chosen character already stands on the stage, it exchanges its place with the character that it replaces. If the
/// player has chosen the same character twice, the second choice is ignored.
struct Cast {
    explicit Cast(const Song& song)
    {
        SelectedCharacterResource& chosen = SelectedCharacterResource::Instance();
        const PlayerSettingStorage& settings = ApplicationStorageFactory::Instance().PlayerSettingStorage;
        own.icon = song.myCharacterIcon;
        opponent.icon = song.opCharacterIcon;
        if (const auto& usual = chosen.girlfriends; usual && !usual->characterResources.empty())
            companion.icon = usual->characterResources.front()->Icon();
        // in some songs the girlfriend is the opponent
        const bool hasCompanion = companion.icon != opponent.icon;
        if (settings.HasCustomBoyfriend())
            Choose(own, chosen.Boyfriend());
        if (hasCompanion && settings.HasCustomGirlfriend())
            Choose(companion, chosen.Girlfriend());
        if (settings.HasCustomOpponent())
            Choose(opponent, chosen.Opponent());
    }

    Place own, companion, opponent;

private:
    void Choose(Place& place, const CharacterLoaderRef& chosen)
    {
        const engine::AssetRef<CharacterResource> singer = chosen ? chosen->Resource() : nullptr;
        const SpriteRef icon = singer ? singer->Icon() : nullptr;
        if (!icon)
            return;
        for (Place* other : {&own, &companion, &opponent})
            if (other != &place && other->icon == icon) {
                if (other->isChosen)
                    return;
                other->icon = place.icon;
            }
        place = {icon, true};
    }
};

} // namespace

SpriteRef OwnSingerIcon(const Song& song) { return Cast(song).own.icon; }

SpriteRef OpponentIcon(const Song& song) { return Cast(song).opponent.icon; }

} // namespace rvx
