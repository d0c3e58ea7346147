/*
 * Drives the chart editor's undo history, autosave timer and playback speed directly on one
 * component.
 */
#include "game/menus/charting/ChartingState.h"

#include "engine/object/Time.h"
#include "tests/engine/object/Probe.h"

using namespace engine;
using namespace rvx;
using namespace test;

using Charting = WorldTest;

TEST_F(Charting, GoesBackAndForthThroughWhatWasDone)
{
    Ref<ChartingState> editor = CreateObject("Editor")->Add<ChartingState>();
    editor->Undo();
    for (int i = 0; i < 3; ++i)
        editor->AddUndoAction(ChartUndoAction::ADD_NOTE, i);
    editor->Undo();
    editor->Undo();
    EXPECT_EQ(editor->undoPosition, 1);
    // At position 1 only the first action still counts, so adding here drops the two undone ones
    // and Redo finds nothing to repeat.
    editor->AddUndoAction(ChartUndoAction::DELETE_NOTE, 3);
    editor->Redo();
    EXPECT_EQ(editor->undoPosition, 2);
    EXPECT_EQ(editor->undoActions.size(), 2u);
}

TEST_F(Charting, KeepsTimeAndPace)
{
    Ref<ChartingState> editor = CreateObject("Editor")->Add<ChartingState>();
    EXPECT_EQ(editor->quantColors.size(), editor->quantizations.size());
    EXPECT_EQ(ChartingState::defaultEvents.size(), 17u);
    editor->UpdateChartingState(119);
    EXPECT_EQ(editor->autosaveTimer, 119);
    // 119 + 1 reaches 120, where the timer starts again from 0.
    editor->UpdateChartingState(1);
    EXPECT_EQ(editor->autosaveTimer, 0);
    editor->SetPitch(0.5f);
    // An empty pitch keeps the rate at 0.5.
    editor->SetPitch({});
    EXPECT_EQ(editor->playbackRate, 0.5f);
    EXPECT_EQ(Time::Scale(), 0.5f);
    // The time scale is global and would slow later tests.
    Time::SetScale(1);
}
