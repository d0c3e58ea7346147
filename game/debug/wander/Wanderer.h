/// Plays like somebody who doesn't know the game: presses random things, and prefers those that weren't pressed yet.
/// Returns its actions as lines of a drive script, which depend on a seed.
#pragma once

#include "engine/app/Drive.h"
#include "engine/base/Random.h"
#include "engine/ui/Control.h"

#include <map>
#include <string>
#include <vector>

namespace rvx {

class Wanderer {
public:
    explicit Wanderer(unsigned seed);

    /// Returns the next lines of the script, including waits.
    engine::Drive::Words Next();
    /// Fails if nothing has changed for three minutes. The next line then loads the home screen.
    engine::Outcome CheckProgress();
    /// Returns how many kinds of things were seen, and how many of them were pressed.
    std::string Summary() const;

private:
    struct Target {
        std::string kind; ///< the same for all rows of a list
        engine::Ref<engine::Component> component;
        engine::Vec2 point;
    };

    void LookAround();
    void Begin();
    void BringAdvertisements();
    bool TryLook();
    void Act();
    void PickUpSong();
    void Listen();
    bool Scroll();
    void Press(const Target& target);
    void Drag(engine::Vec2 from, engine::Vec2 to);
    void Type();
    void PressKey();
    void Meddle();
    const Target* Choose();

    engine::Vec2 AnyPoint();
    bool Chance(float part) { return random.Float() < part; }
    template<class List> const auto& OneOf(const List& list) { return list[random.Index(std::size(list))]; }
    template<class... A> void Say(fmt::format_string<A...> format, A&&... arguments)
    {
        lines.push_back(fmt::format(format, std::forward<A>(arguments)...));
    }

    engine::Random random;
    engine::Drive::Words lines;
    std::vector<Target> targets;         ///< what can be pressed now
    std::map<std::string, int> pressed;  ///< how often each kind was pressed; 0: only seen
    std::vector<const char*> looksToTry; ///< lists of the dressing room that are still to be tried
    std::string picture;                 ///< what is on the screen, to notice when nothing changes
    double lastChange = 0;
    int play = 0;       ///< number of the scene in which PickUpSong was called last
    float devotion = 1; ///< part of the time in which the song is played without pressing other things
    bool hasBegun = false, isStuck = false, isTryingLook = false;
};

} // namespace rvx
