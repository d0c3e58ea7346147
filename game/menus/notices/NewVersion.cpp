/*
 * Shows the version number, and offers a link after a song whose week is listed as having a new
 * version. The caller passes the rest of its work as goOn, which runs at once if there is nothing
 * to offer, and otherwise after the answer No.
 */
#include "game/menus/notices/NewVersion.h"

#include "engine/base/Unicode.h"
#include "engine/input/Links.h"
#include "engine/object/Describe.h"
#include "game/core/language/TextTranslator.h"
#include "game/data/GameConfig.h"
#include "game/ui/dialogs/CommonPopup.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(NoticeNewVersionController) { BASES(INewVersionNotice) }
DESCRIBE(GameVersionInfo) { FIELDS(gameVersionText) }

void GameVersionInfo::OnStarted() { gameVersionText->SetText("version " + GameConfig::GAME_VERSION_STR); }

// Compares whole entries of a comma-separated list: with "w1,w12", the id "w12" matches and "w"
// doesn't.
bool NoticeNewVersionController::HasNewVersionOfWeek(std::string_view weekId)
{
    // Songs of the singer test belong to no week.
    return !weekId.empty() && std::ranges::count(Split(GameConfig::WEEK_ID_HAS_NEW_VERSION, ","), weekId) > 0;
}

void NoticeNewVersionController::CheckAndShowNewGameVersionPopup(SongRef song, const std::string& url,
                                                                 std::function<void()> goOn)
{
    if (!song || !HasNewVersionOfSong(*song)) {
        if (goOn)
            goOn();
        return;
    }
    auto marked = [](const std::string& name) { return "<color=#FF8000>" + name + "</color>"; };
    // The placeholders are filled after the translation, so that the lookup gets the configured
    // text unchanged.
    std::string message = Translated(GameConfig::NEW_VERSION_GAME_DIALOG_MESSAGE);
    message = Replace(message, "{song_name}", marked(song->songName));
    message = Replace(message, "{week_name}", marked(Translated(song->singer)));
    const TextTranslator& texts = TextTranslator::Instance();
    // Yes opens the link and doesn't call goOn; only No continues.
    CommonPopup::ins()->Show(Translated("New Version"), message, texts.GetCurrentLanguageText("text_3012", "Yes"),
                             {this, [url] { OpenLink(url); }}, texts.GetCurrentLanguageText("text_3013", "No"),
                             {this,
                              [goOn] {
                                  // Comes before goOn, which may open the same popup again; a
                                  // later Hide would close that one.
                                  CommonPopup::ins()->Hide();
                                  if (goOn)
                                      goOn();
                              }},
                             false);
}

} // namespace rvx
