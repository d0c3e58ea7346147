/// The singers whose voices can be played like an instrument, and the songs that each of them knows.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/graphics/Sprite.h"
#include "engine/object/Asset.h"
#include "game/chart/SongRecords.h"

namespace rvx {

struct CharacterData {
    void Describe(engine::Describer&);

    std::string characterID;
    engine::SpriteRef characterIcon;
    std::vector<engine::AudioClipRef> voices; ///< by lane; if there is none, the player's own instrument is used
    std::vector<int> commonInstOffsets;       ///< by lane: the MIDI note at which the clip sounds as it was recorded
    std::vector<CharacterSongData> instOffsets;
    std::vector<std::string> songIds; ///< the first one is unlocked together with the singer

    const std::vector<int>& GetInstOffsets(std::string_view songId) const;
};

class CharacterConfig : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::vector<CharacterData> characterData;

    const CharacterData* Find(std::string_view id) const;
};

} // namespace rvx
