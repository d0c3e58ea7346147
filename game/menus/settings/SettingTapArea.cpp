// The height of the tap area. A play behind the panel shows each change at once.
#include "engine/base/Numbers.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "engine/scene/Resources.h"
#include "game/core/language/ShowTranslated.h"
#include "game/core/language/TextTranslatorUI.h"
#include "game/data/GameConfig.h"
#include "game/menus/settings/AdjustTapAreaPositionController.h"
#include "game/menus/settings/SettingScreen.h"
#include "game/play/GameController.h"
#include "game/play/field/Movement.h"

#include <algorithm>

namespace rvx {

using namespace engine;

// It is also the number of named positions. Resizing the list to it therefore cuts off the
// player's own height, and one entry more makes room for it.
static constexpr int OwnPosition = 3; ///< the index after the three positions with names

void SettingScreen::ShowTapAreaPositions()
{
    // Cutting the list to the named positions first keeps a repeated call from adding the own
    // height twice. If index 3 is stored but there is no own height, the list has no such entry,
    // so the setting returns to the configured default.
    tapAreaPositionNames.resize(OwnPosition);
    if (const float own = S::CustomTapAreaPosition(); own != S::NoCustomPosition)
        tapAreaPositionNames.push_back(Text(own));
    else if (S::TapAreaPositionSetting == OwnPosition)
        S::TapAreaPositionSetting = GameConfig::TAP_AREA_POS_SETTING;
    UpdateTapAreaPositionText();
}

void SettingScreen::UpdateTapAreaPositionText()
{
    const int position = S::TapAreaPositionSetting;
    if (const float own = S::CustomTapAreaPosition(); position == OwnPosition && own != S::NoCustomPosition) {
        txtTapAreaPositionSetting->SetText(Text(own));
        // The height is a number and not a text to translate, so the translator of this label gets
        // an empty origin text.
        txtTapAreaPositionSetting->Get<InScriptTextTranslatorUI>()->SetOriginText("");
    } else {
        // The clamp protects only the lookup: a stored 7 shows the name at index 2, and -1 the one
        // at index 0. The setting itself stays as it is.
        ShowTranslated(txtTapAreaPositionSetting,
                       tapAreaPositionNames[size_t(std::clamp(position, 0, OwnPosition - 1))]);
    }
    MoveTapArea();
}

/// Moves the notes together with the tap area, because a paused play doesn't move them itself.
static Routine MoveNotesWithTapArea(Ref<GameController> play, double until)
{
    // The play is tested again after each frame, because it can disappear while the routine waits.
    while (play && Time::RealNow() < until) {
        play->movement.UpdateBoxPosition(0);
        co_await NextFrame();
    }
    // The loop ends in the first frame after the time is up, so one more update brings the notes
    // to the final height.
    if (play)
        play->movement.UpdateBoxPosition(0);
}

void SettingScreen::MoveTapArea()
{
    constexpr float Duration = 0.5f;
    const Ref<GameController> play = RunningPlay();
    // In these cases the new position is only stored and shown in the label, and the tap area
    // stays where it is.
    if (!play || !play->tTapArea || play->IsHasNoteDownToUp())
        return;
    // The configuration is read again before the movement starts. The notes then follow for the
    // same Duration as the tap area moves.
    play->LoadTapAreaPositionConfig();
    play->UpdateTapAreaPosition(Duration);
    Start(play, MoveNotesWithTapArea(play, Time::RealNow() + Duration));
}

// The player's own height

void SettingScreen::OnShowCustomTapAreaPositionScreen()
{
    // The screen is created on the first call and used again later. If its template is missing,
    // adjustTapAreaScreen stays null, so the next click tries again.
    if (!adjustTapAreaScreen) {
        const ObjectRef source = Resources::Template("Prefabs/SettingAdjustTapAreaPositionScreen");
        if (!source)
            return; // errors in its file have been logged
        adjustTapAreaScreen = Instantiate(source)->Get<AdjustTapAreaPositionController>();
        adjustTapAreaScreen->settingController = this;
    }
    adjustTapAreaScreen->GetObject().SetActive(true);
}

void SettingScreen::OnUpdateCustomTapAreaPosition(float screenY)
{
    S::SetCustomTapAreaPosition(screenY);
    tapAreaPositionNames.resize(OwnPosition + 1);
    // The height is read back from the settings, so that the entry shows what was stored. The
    // entry and the index must both be set before UpdateTapAreaPositionText reads them.
    tapAreaPositionNames[OwnPosition] = Text(S::CustomTapAreaPosition());
    S::TapAreaPositionSetting = OwnPosition;
    UpdateTapAreaPositionText();
}

} // namespace rvx
