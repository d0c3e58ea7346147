/// Objects that show and hide others, or themselves, without any condition.
#pragma once

#include "engine/object/Component.h"

#include <string>
#include <vector>

namespace rvx {

/// While it is shown, the first list shows too, and the second one is hidden; afterwards the other way round.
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

/// Shows one of several, and hides the others.
class RandomEnable : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<engine::Object>> objects;
    std::vector<float> timeDelays; ///< seconds, one for each; missing ones are 0

    void RandomEnableObject();
    void RandomEnableObjectDelay(); ///< the others go at once
};

/// Shows its object until the player has clicked it once, whenever that was.
class OneTimeClick : public engine::Component {
public:
    void Describe(engine::Describer&);

    std::string key; ///< of the stored number; none: the object's name

    void Click();
    void ResetClick(); ///< shows again from the next scene on

    void OnStarted() override;
};

/// Stays hidden when a parent comes back.
class HideOnDisable : public engine::Component {
public:
    void Describe(engine::Describer&);
    void OnDisabled() override { GetObject().SetActive(false); }
};

} // namespace rvx
