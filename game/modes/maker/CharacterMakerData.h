/// Lights that players make of parts: the parts on offer, and what was made of them.
#pragma once

#include "engine/object/Asset.h"
#include "game/modes/loops/LoopCharacter.h"

namespace rvx {

enum class CharacterPartType { Head, Eyes, Mouth, Body, Accessory, Music };

struct CharacterPartData {
    void Describe(engine::Describer&);

    std::string id; ///< made lights know their parts by it
    engine::SpriteRef icon;
    CharacterPartType type = CharacterPartType::Head;
    engine::Ref<engine::Object> partTemplate; ///< none: "CharacterParts/" and the id
    bool isStaticPosition = false;            ///< stands still while its owner moves

    // Of music, which has no shape
    std::shared_ptr<MusicLoopData> musicLoopData;
    LoopCharacter::Steps animationDatas, animationDatas2;
};

class ListCharacterPartData : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::vector<std::shared_ptr<CharacterPartData>> listCharacterPartData;

    /// The first one of this id, or none.
    std::shared_ptr<CharacterPartData> Find(std::string_view id) const;
};

/// The names are those in the players' files.
struct CharacterMakerData {
    void Describe(engine::Describer&);

    std::string headId, eyesId, mouthId, bodyId, accessoryId, musicId;
    std::string avatarPath, avatarSelectedPath; ///< pictures of it, the second one darker

    void Clear() { *this = {}; }
};

} // namespace rvx
