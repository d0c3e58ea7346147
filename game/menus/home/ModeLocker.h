/// Stands on a mode's button. Until the player has come far enough in the story, the button is grey and tells what to
/// clear in place of doing its own work.
#pragma once

#include "engine/ui/Button.h"
#include "game/ui/dialogs/SomethingWentWrong.h"

namespace rvx {

class ModeLocker : public engine::Component {
public:
    void Describe(engine::Describer&);

    static constexpr engine::Color Shade{0.5f, 0.5f, 0.5f, 1}; ///< in which locked cards lie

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

/// One whose week the configuration knows. Each mode tells in its own words what waits behind it.
class ConfiguredModeLocker : public ModeLocker {
public:
    int GetUnlockWeek() const override;

protected:
    ConfiguredModeLocker(const int& week, std::string_view text) : week(week), text(text) {}
    std::string_view LockedText() const override { return text; }

private:
    const int& week;
    const std::string_view text;
};

struct ChallengeModeLocker : ConfiguredModeLocker {
    ChallengeModeLocker();
    void Describe(engine::Describer&);
};
struct BrindleModeLocker : ConfiguredModeLocker {
    BrindleModeLocker();
    void Describe(engine::Describer&);
};
struct ShottingGameModeLocker : ConfiguredModeLocker {
    ShottingGameModeLocker();
    void Describe(engine::Describer&);
};
struct NodeUpModeLocker : ConfiguredModeLocker {
    NodeUpModeLocker();
    void Describe(engine::Describer&);
};
struct TwoJivlerModeLocker : ConfiguredModeLocker {
    TwoJivlerModeLocker();
    void Describe(engine::Describer&);
};
struct CharacterTestModeLocker : ConfiguredModeLocker {
    CharacterTestModeLocker();
    void Describe(engine::Describer&);
};

} // namespace rvx
