/// A character whose poses are animated GIF files: made by players, kept as JSON text.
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

    std::string name; ///< of the trigger that it answers: "Idle", "Sing0" ...
    std::string url;
    float speed = 1;
    float scale = 1;
    float xOffset = 0, yOffset = 0;
};

struct CharacterGifData {
    void Describe(engine::Describer&);

    std::string id; ///< a plain name: the file is named like it
    std::vector<GifAnimation> animations;
    // Lists of another length than said here are ignored
    std::vector<float> footPosition; ///< 2
    std::string health_icon_url, health_icon_die_url;
    bool is_boyfriend = false;          ///< drawn facing the way the player's character does
    std::vector<int> healthbar_colors;  ///< 3, up to 255
    std::vector<int> miss_colors;       ///< 3
    std::vector<float> camera_position; ///< 2, none of them 0
    float sing_duration = 0;            ///< 0: as usual
    float scale = 0;
    float speed = 1;
    int danceEveryNumBeats = 2;

    engine::Vec3 FootPosition() const;
    bool isGFOnly() const; ///< has no pose to sing with
    /// All its pictures lie on this device.
    bool IsAllAnimationsCached() const;
    bool HasIdlePose() const; ///< the picture without which there is nobody to be seen lies here
    void DeleteCachedAnimations() const;
    /// Where the download of a picture lies. "" for what is no web address: those come from other players.
    static std::string PictureFile(const std::string& url);

    /// False when it couldn't be written.
    bool Save() const;
    /// None when there is no such file, or when it can't be read.
    static std::shared_ptr<CharacterGifData> LoadById(const std::string& id);
    static std::shared_ptr<CharacterGifData> FromJson(std::string_view text);
};

} // namespace rvx
