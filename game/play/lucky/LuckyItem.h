/// A helper that players catch in a play: for some seconds it protects them, or makes their hits worth more.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

enum class LuckyItemType;

/// One kind, as a play scene sets it up. All items of the kind share it.
struct LuckyItemInfo {
    void Describe(engine::Describer&);

    LuckyItemType type{};
    int numberItemMax = -1;    ///< in one play; -1: no limit
    int probabilityActive = 0; ///< percent of the requests that bring one
    float timeActivating = 0;  ///< seconds of real time: a pause doesn't stretch them
    engine::Ref<class LuckyItem> itemPrefab;
    float scoreBoostRate = 0; ///< added to the factor of all points
    bool isNotLoseHpWhenTouchWrong = false;
    bool isNotLoseHPWhenMissNote = false;
};

class LuckyItem : public engine::Component {
public:
    void Describe(engine::Describer&);

    float offsetTouchX = 2, offsetTouchY = 2; ///< how near a press must come, in world units
    std::shared_ptr<LuckyItemInfo> info;
    bool isStarted = false; ///< is out, and can be caught

    bool IsActivating() const;
    bool IsFree() const { return !isStarted && !IsActivating(); }
    bool IsTouched(engine::Vec3 point) const;

    virtual void Init(std::shared_ptr<LuckyItemInfo> kind); ///< comes out
    virtual void OnActivate();                              ///< is caught
    virtual void OnFinishActivating() {}
    void End();

    void OnStarted() override;
    void OnFrame() override;

protected:
    bool isActivated = false;

    engine::Vec3 PlaceAtHealthBar() const; ///< in the world
    virtual bool IsAtHealthBar() const { return isActivated; }
    void Pulse();

private:
    double activateTime = 0;
};

} // namespace rvx
