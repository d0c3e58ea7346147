/// The parts from which players can build lights, and the lights that they have built.
#pragma once

#include "engine/object/Asset.h"
#include "game/modes/loops/LoopCharacter.h"

namespace rvx {

enum class CharacterPartType { Head, Eyes, Mouth, Body, Accessory, Music };

struct CharacterPartData {
    void Describe(engine::Describer&);

    std::string id; ///< stored lights refer to the part by this id
    engine::SpriteRef icon;
    CharacterPartType type = CharacterPartType::Head;
    engine::Ref<engine::Object> partTemplate; ///< if null, "CharacterParts/" + id is used
    bool isStaticPosition = false;            ///< doesn't move with the character

    // Only for music, which has no template
    std::shared_ptr<MusicLoopData> musicLoopData;
    LoopCharacter::Steps animationDatas, animationDatas2;
};

class ListCharacterPartData : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::vector<std::shared_ptr<CharacterPartData>> listCharacterPartData;

    /// Returns the first part with this id, or null.
    std::shared_ptr<CharacterPartData> Find(std::string_view id) const;
};

/// A light that a player has built. The field names are stored in the players' files, so they must not change.
struct CharacterMakerData {
    void Describe(engine::Describer&);

    std::string headId, eyesId, mouthId, bodyId, accessoryId, musicId;
    std::string avatarPath, avatarSelectedPath; ///< pictures of the light; the second one is darker

    void Clear() { *this = {}; }
};

} // namespace rvx
