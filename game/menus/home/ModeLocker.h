/// Locks the button of a game mode until the player has finished a certain week of the story. A locked button is grey,
/// and a click only tells which week to finish.
#pragma once

#include "engine/ui/Button.h"
#include "game/ui/dialogs/SomethingWentWrong.h"

namespace rvx {

class ModeLocker : public engine::Component {
public:
    void Describe(engine::Describer&);

    static constexpr engine::Color Shade{0.5f, 0.5f, 0.5f, 1}; ///< the colour of locked cards

    engine::Ref<engine::Object> lockIcon;
    engine::Ref<SomethingWentWrong> modeWarning;
    engine::Ref<engine::Button> button;

    virtual int GetUnlockWeek() const = 0;
    bool IsLocked() const;
    std::string GetUnlockWeekName() const;
    virtual void ShowLockedMessage();

    /// Checks the lock once. Progress that is made later has an effect at the next visit.
    void OnStarted() override;

protected:
    /// Returns the English text. {0} stands for the name of the week.
    virtual std::string_view LockedText() const { return "Clear {0} in STORY MODE to unlock this mode"; }
};

/// A locker whose week is configured. Each game mode has its own text, which also describes the mode.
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
