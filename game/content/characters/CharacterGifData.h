/// A character whose poses are animated GIF files. Players create such characters, and they are stored as JSON.
#pragma once

#include "engine/base/Math.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {
class Describer;
}

namespace rvx {

struct GifAnimation {
    void Describe(engine::Describer&);

    std::string name; ///< the trigger that shows this pose: "Idle", "Sing0" ...
    std::string url;
    float speed = 1;
    float scale = 1;
    float xOffset = 0, yOffset = 0;
};

struct CharacterGifData {
    void Describe(engine::Describer&);

    std::string id; ///< also the name of the file, so it must be a plain file name
    std::vector<GifAnimation> animations;
    // Lists with another number of values than stated here are ignored
    std::vector<float> footPosition; ///< 2 values
    std::string health_icon_url, health_icon_die_url;
    bool is_boyfriend = false;          ///< the pictures face the same way as the player's character
    std::vector<int> healthbar_colors;  ///< 3 values, 0 to 255
    std::vector<int> miss_colors;       ///< 3 values
    std::vector<float> camera_position; ///< 2 values, ignored if one of them is 0
    float sing_duration = 0;            ///< 0: the default
    float scale = 0;
    float speed = 1;
    int danceEveryNumBeats = 2;

    engine::Vec3 FootPosition() const;
    bool isGFOnly() const; ///< true if there is no pose for singing
    /// Returns true if the files of all poses are downloaded and not expired.
    bool IsAllAnimationsCached() const;
    bool HasIdlePose() const; ///< true if the idle pose is downloaded; without it the character would be invisible
    void DeleteCachedAnimations() const;
    /// Returns where a downloaded picture is stored. Returns "" if this isn't a web address, because the addresses come
    /// from other players.
    static std::string PictureFile(const std::string& url);

    /// Returns false if the file couldn't be written.
    bool Save() const;
    /// Returns null if there is no such file, or if it can't be read.
    static std::shared_ptr<CharacterGifData> LoadById(const std::string& id);
    static std::shared_ptr<CharacterGifData> FromJson(std::string_view text);
};

} // namespace rvx
