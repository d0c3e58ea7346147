/// Shows pictures one after another at a fixed pace, on the components of the same object that show sprites. At the
/// start, the first picture is shown for two periods.
#pragma once

#include "engine/object/Component.h"
#include "engine/view/SpriteTarget.h"

#include <string>
#include <vector>

namespace engine {

using SpriteList = std::vector<SpriteRef>;

/// A list of sprites as a record, for fields that hold several lists, such as one for each lane.
struct SpriteListData {
    void Describe(Describer&);

    SpriteList sprites;
};

/// Another list that an animation can play. It is chosen by its name.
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
    float timeChange = 0; ///< seconds for each picture; if 0, only the first one is shown
    bool isLoop = true;
    bool autoPlay = true;

    void Play();
    /// Plays the first list of this name, or the usual list if there is none.
    void Play(const std::string& name);
    /// Stops, and shows the last picture.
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
    std::vector<Ref<SpriteTarget>> targets; ///< components of the same object
    float frameTimer = 0;
    int frameIndex = 0;
    bool isPlaying = false;
};

} // namespace engine
