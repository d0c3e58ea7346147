/*
 * Runs a generated song on autoplay and checks that frames in which no note appears, passes or
 * changes the combo allocate nothing.
 */
#include "tests/Allocations.h"
#include "tests/game/play/SongPlay.h"

#include <fmt/format.h>

using namespace engine;
using namespace rvx;
using namespace ::test;

class SteadyPlay : public SongPlay {};

TEST_F(SteadyPlay, FramesWithoutNewNotesAndHitsAllocateNothing)
{
    // One note a second. The music lies in memory as a whole, because decoding a long clip bit by bit allocates
    // buffers.
    std::string notes;
    // The comma precedes each entry but the first. The 59 notes lie from 1000 to 59000, inside the
    // 60 seconds of silence.
    for (int i = 1; i < 60; ++i)
        notes += fmt::format("{}[{},{},0]", i > 1 ? "," : "", 1000 * i, i % 4);
    UseNotes(notes);
    Ref<MapData> stage = clicks->Template("click")->Get<MapData>();
    stage->musicInst = stage->musicVoice =
        AudioClip::FromSamples("silence", 8000, 1, std::vector<float>(size_t(8000) * 60));
    GameConfig::AUTO_PLAY = true;
    Start("click");
    Play(20);

    int quiet = 0;
    size_t allocations = 0;
    auto happened = [this] { return play->spawnedNoteCount + play->notesPassedCount + play->combo; };
    for (int i = 0; i < 1200; ++i) {
        const int before = happened();
        const size_t count = AllocationCount();
        Frames();
        // An event may allocate, so a frame that changes the sum is not measured.
        if (before != happened())
            continue;
        ++quiet;
        allocations += AllocationCount() - count;
    }
    // Keeps the check below from passing just because nearly all frames were skipped.
    EXPECT_GT(quiet, 1000);
    EXPECT_EQ(allocations, 0u);
}
