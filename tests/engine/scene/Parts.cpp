/*
 * Describes the sample types of the scene tests, so that the engine knows their fields, base
 * classes and callable methods, and registers a loader for one kind of asset.
 */
#include "tests/engine/scene/Parts.h"

#include "engine/scene/Resources.h"

namespace test {

DESCRIBE_ENUM(Mood, Calm, Angry, Sad)

DESCRIBE(Rule) { FIELDS(weight) }
DESCRIBE(MoodRule)
{
    BASES(Rule)
    FIELDS(mood)
}
DESCRIBE(Line) { FIELDS(who, text, seconds) }
DESCRIBE(Dialogue) { FIELDS(lines, next, speaker) }

DESCRIBE(Panel)
{
    FIELDS(flag, small, speed, text, hint, mood, spot, place, color, frame, bytes, line, numbers, pair)
    FIELDS(object, row, probe, probes, dialogue, rule, rules, picture, click, changed)
    RUNTIME(secret)
    CALLABLE(Show, SetVolume, Feel, Look, Point)
}

DESCRIBE(Loud) { FIELDS(volume) }
DESCRIBE(LoudProbe) { BASES(Probe, Loud) }

DESCRIBE(Guest)
{
    OPEN_CLASS()
    FIELDS(hello)
    OPEN(Wave)
    CALLABLE(Steal)
}

DESCRIBE(Burglar) { BASES(Guest) }

// Initialising this variable registers the loader. The returned function runs later, so it holds
// its own copy of the path.
static const bool registered = engine::Resources::Register<Picture>(
    "picture", [](const engine::Package& package, const std::string& path) -> engine::Finish<Picture> {
        if (!package.Files().Has(path + ".png"))
            return {};
        return [path] { return std::make_shared<Picture>(path); };
    });

} // namespace test
