/// Lists the built-in templates that stages, singers and looks from bundles may use, and those that lists of singers
/// and looks may name. All others are closed, because some of them, such as whole plays and lists of menus, crash the
/// program if a stage contains them.
#include "engine/scene/Package.h"

static const bool areOpen = engine::Package::SetOpenTemplates({
    "cast",
    "maps",
    "chars",
    "ui",
    "play/hud",
    "play/talk",
    "play/TapArea",
    "play/Note",
    "play/LongNote",
    "play/Thistle",
    "notes",
    "healthbars",
    "toucheffects",
    "combotexts",
    "ComboTextEachTurns",
    "ComboTextEffectEachTurn",
    "countdownstartgame",
});
