/// Somebody who doesn't know the game and presses whatever can be pressed, rather what wasn't pressed yet. Decides in
/// lines of a drive script, from a seed.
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

    /// What comes next, waits included.
    engine::Drive::Words Next();
    /// Fails when for minutes no press has changed anything. Then the next line leads home.
    engine::Outcome CheckProgress();
    /// Of everything that could be pressed, how much was.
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
    std::map<std::string, int> pressed;  ///< how often, by kind; 0: seen only
    std::vector<const char*> looksToTry; ///< kinds, as the dressing room names their lists
    std::string picture;                 ///< what tells whether anything has changed
    double lastChange = 0;
    int play = 0;       ///< number of the scene in which a song was picked up last
    float devotion = 1; ///< how much of the time it is listened to
    bool hasBegun = false, isStuck = false, isTryingLook = false;
};

} // namespace rvx
