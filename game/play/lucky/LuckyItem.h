/// An item that players catch during a song. For some seconds it protects their health or raises their points.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

enum class LuckyItemType;

/// The values of one kind of item, as set in the play scene. All items of the kind share them.
struct LuckyItemInfo {
    void Describe(engine::Describer&);

    LuckyItemType type{};
    int numberItemMax = -1;    ///< in one play; -1: no limit
    int probabilityActive = 0; ///< chance that a request creates an item, in percent
    float timeActivating = 0;  ///< seconds of real time, which also pass during a pause
    engine::Ref<class LuckyItem> itemPrefab;
    float scoreBoostRate = 0; ///< added to the factor for all points
    bool isNotLoseHpWhenTouchWrong = false;
    bool isNotLoseHPWhenMissNote = false;
};

class LuckyItem : public engine::Component {
public:
    void Describe(engine::Describer&);

    float offsetTouchX = 2, offsetTouchY = 2; ///< how far from the item a press can catch it, in world units
    std::shared_ptr<LuckyItemInfo> info;
    bool isStarted = false; ///< the item is visible and can be caught

    bool IsActivating() const;
    bool IsFree() const { return !isStarted && !IsActivating(); }
    bool IsTouched(engine::Vec3 point) const;

    virtual void Init(std::shared_ptr<LuckyItemInfo> kind); ///< shows the item
    virtual void OnActivate();                              ///< called when the item is caught
    virtual void OnFinishActivating() {}
    void End();

    void OnStarted() override;
    void OnFrame() override;

protected:
    bool isActivated = false;

    engine::Vec3 PlaceAtHealthBar() const; ///< in world units
    virtual bool IsAtHealthBar() const { return isActivated; }
    void Pulse();

private:
    double activateTime = 0;
};

} // namespace rvx
