/// A skill of a character, which helps the player in a song. Skills are data assets: several characters can share one,
/// and it stays loaded after the play.
#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/object/Asset.h"

#include <string>

namespace rvx {

class ISkillInfo {
public:
    virtual ~ISkillInfo() = default;
    virtual std::string Name() const = 0;
    virtual std::string Information() const = 0; ///< a description for players
    virtual engine::SpriteRef Icon() const = 0;
};

class BaseSkill : public engine::Asset, public ISkillInfo {
public:
    void Describe(engine::Describer&);
    engine::SpriteRef Icon() const override { return icon; }

    engine::SpriteRef icon;
};

} // namespace rvx
