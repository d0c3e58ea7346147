/// Buttons and notices for contacting the developers. Buttons without an address are hidden.
#pragma once

#include "engine/object/Component.h"

namespace rvx {

/// Opens the players' chat.
class CustomerSupportButton : public engine::Component {
public:
    void Describe(engine::Describer&);
    void OpenDiscord();
    void OnStarted() override;
};

class PrivacyPolicyUI : public engine::Component {
public:
    void Describe(engine::Describer&);
    void OnClick();
    void OnStarted() override;
};

/// Shown in countries whose players should contact the developers first.
class NoticeContactAdmin : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> bg;

    void OnStarted() override;
};

} // namespace rvx
