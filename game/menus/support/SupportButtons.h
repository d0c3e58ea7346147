/// Buttons and notices that lead to the makers. Each shows only where it leads somewhere.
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

/// For players in countries where the makers want to hear from them first.
class NoticeContactAdmin : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> bg;

    void OnStarted() override;
};

} // namespace rvx
