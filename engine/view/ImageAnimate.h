/// Flips through pictures at a fixed pace, on whatever shows sprites on the same object. The first picture shows for
/// two periods.
#pragma once

#include "engine/object/Component.h"
#include "engine/view/SpriteTarget.h"

#include <string>
#include <vector>

namespace engine {

using SpriteList = std::vector<SpriteRef>;

/// For lists of lists, one for each lane or variant.
struct SpriteListData {
    void Describe(Describer&);

    SpriteList sprites;
};

/// Another list that an animation can play, by name.
struct ImageAnimateData {
    void Describe(Describer&);

    std::string name;
    SpriteList spriteList;
};

class ImageAnimate : public Component {
public:
    void Describe(Describer&);

    SpriteList spriteList;
    std::vector<ImageAnimateData> dataList;
    float timeChange = 0; ///< seconds for each picture; 0: only the first one shows
    bool isLoop = true;
    bool autoPlay = true;

    void Play();
    /// The first list of this name, else the usual one.
    void Play(const std::string& name);
    /// Leaves the last picture.
    void Stop();
    void UpdateSprite(int index);
    void UpdateSpriteList(SpriteList sprites);
    bool IsPlaying() const { return isPlaying; }

    void OnStarted() override;

private:
    void Prepare();
    void Advance(float seconds);
    void Restart(const SpriteList& sprites);

    SpriteList currentSprites;
    std::vector<Ref<SpriteTarget>> targets; ///< of the same object
    float frameTimer = 0;
    int frameIndex = 0;
    bool isPlaying = false;
};

} // namespace engine
