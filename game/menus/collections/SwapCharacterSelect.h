/// Lets the player choose on which side of a song to sing. The second side is unlocked by watching an advertisement.
#pragma once

#include "engine/object/Event.h"
#include "engine/ui/Image.h"
#include "game/ads/AdReward.h"
#include "game/chart/Song.h"

namespace rvx {

class SwapCharacterSelect : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Image> char1Image, char2Image;
    engine::Ref<engine::Object> gSelect1, gSelect2;
    engine::Ref<engine::Object> gLockChar2;
    engine::Event<> onChanged;
    SongRef song;
    bool isSwapCharacter = false;

    void Init(SongRef newSong);
    void SelectChar1();
    void SelectChar2();
    void SwapCharacter() { isSwapCharacter ? SelectChar1() : SelectChar2(); }

private:
    void Select(bool isSecond);
    void UpdateLock();
    void OnSwapAdRewarded(const Song& unlocked);

    AdReward ad;
};

} // namespace rvx
