/// Stands on a mode's button. Until the player has come far enough in the story, the button is grey and tells what to
/// clear in place of doing its own work.
#pragma once

#include "engine/ui/Button.h"
#include "game/ui/dialogs/SomethingWentWrong.h"

namespace rvx {

class ModeLocker : public engine::Component {
public:
    void Describe(engine::Describer&);

    engine::Ref<engine::Object> lockIcon;
    engine::Ref<SomethingWentWrong> modeWarning;
    engine::Ref<engine::Button> button;

    virtual int GetUnlockWeek() const = 0;
    bool IsLocked() const;
    std::string GetUnlockWeekName() const;
    virtual void ShowLockedMessage();

    /// Decides once; progress made later shows at the next visit.
    void OnStarted() override;

protected:
    /// In English; {0} is the week.
    virtual std::string_view LockedText() const { return "Clear {0} in STORY MODE to unlock this mode"; }
};

class ChallengeModeLocker : public ModeLocker {
public:
    void Describe(engine::Describer&);
    int GetUnlockWeek() const override;

protected:
    std::string_view LockedText() const override;
};

class BrindleModeLocker : public ModeLocker {
public:
    void Describe(engine::Describer&);
    int GetUnlockWeek() const override;

protected:
    std::string_view LockedText() const override;
};

} // namespace rvx
