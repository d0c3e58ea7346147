/*
 * Lets the player pick one of four touch control modes and keeps its number in ComingPlay, where
 * OnStarted finds it again. A press goes through Select, which stores the number and then redraws
 * the view. Show has to run before OnPlaySong has an effect, because it remembers the row that
 * OnPlaySong asks to start its song.
 */
#include "game/menus/freeplay/SelectTapAreaControlMode.h"

#include "engine/input/Input.h"
#include "engine/object/Describe.h"
#include "game/levels/ComingPlay.h"
#include "game/menus/freeplay/SelectGameNoteDirection.h"

namespace rvx {

using namespace engine;

DESCRIBE(SelectTapAreaControlMode)
{
    FIELDS(container, tapAreaControl1, tapAreaControl2, tapAreaControl3, tapAreaControl4, imageButtonControl1)
    FIELDS(imageButtonControl2, imageButtonControl3, imageButtonControl4, noteDirection, onlyForFingers)
    CALLABLE(Hide, OnSelectControlMode1, OnSelectControlMode2, OnSelectControlMode3, OnSelectControlMode4, OnPlaySong)
}

void SelectTapAreaControlMode::OnStarted() { UpdateControlModeView(ComingPlay::ins->tapAreaControlMode); }

void SelectTapAreaControlMode::Show(Ref<GameLandscapeSongUI> row)
{
    songUI = row;
    for (const ObjectRef& part : onlyForFingers)
        part->SetActive(Input::Get().UsesFingers());
    container->SetActive(true);
    // The selector is optional. If there is one, the row must already hold its chosen song, which
    // is passed on here.
    if (!noteDirection)
        return;
    songUI->selectGameNoteDirection = noteDirection;
    noteDirection->Init(songUI->chosen.song, songUI);
}

void SelectTapAreaControlMode::Select(int mode)
{
    ComingPlay::ins->tapAreaControlMode = mode;
    UpdateControlModeView(mode);
}

void SelectTapAreaControlMode::UpdateControlModeView(int mode)
{
    constexpr Color Chosen{0, 1, 0.10980392f, 1};
    const ObjectRef* const previews[] = {&tapAreaControl1, &tapAreaControl2, &tapAreaControl3, &tapAreaControl4};
    const ImageRef* const buttons[] = {&imageButtonControl1, &imageButtonControl2, &imageButtonControl3,
                                       &imageButtonControl4};
    // Modes count from 1, the arrays from 0: mode 3 shows previews[2] and colours buttons[2]. A
    // number outside 1 to 4 selects none.
    for (int i = 0; i < 4; ++i) {
        (*previews[i])->SetActive(mode == i + 1);
        (*buttons[i])->SetColor(mode == i + 1 ? Chosen : Color{1, 1, 1, 1});
    }
}

void SelectTapAreaControlMode::OnPlaySong()
{
    if (songUI)
        songUI->StartPlaySong();
}

} // namespace rvx
