/// Components that show and hide objects without checking any condition.
#pragma once

#include "engine/object/Component.h"

#include <string>
#include <vector>

namespace rvx {

/// While it is active, shows the first list of objects and hides the second one. While it isn't, does the opposite.
class ObjectDisplayController : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<engine::Object>> listObjectsEnable, listObjectsDisable;

    void Show() { GetObject().SetActive(true); }
    void Hide() { GetObject().SetActive(false); }

    void OnEnabled() override { Apply(true); }
    void OnDisabled() override { Apply(false); }

private:
    void Apply(bool isShown);
};

/// Shows one object at random, and hides the others.
class RandomEnable : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<engine::Object>> objects;
    std::vector<float> timeDelays; ///< seconds until each object appears; missing ones are 0

    void RandomEnableObject();
    void RandomEnableObjectDelay(); ///< hides the others at once
};

/// Shows its object until the player has clicked it once, even if that was in an earlier run of the program.
class OneTimeClick : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::string key; ///< the stored setting; if empty, the object's name

    void Click();
    void ResetClick(); ///< the object appears again when its scene is loaded next time

    void OnStarted() override;
};

/// Deactivates its object when a parent is hidden, so that it stays hidden when the parent is shown again.
class HideOnDisable : public engine::Component {
public:
    void Describe(engine::Describer&);
    void OnDisabled() override { GetObject().SetActive(false); }
};

} // namespace rvx
