/*
 * Checks the ticker that tells its listeners about each beat of the music. A Dancer writes its
 * name and the tempo into the notes, so "a100" means that a heard a beat at 100 beats per minute.
 * The tests choose the length of each frame themselves, which makes the frame of every beat
 * predictable.
 */
#include "game/sound/BPMTick.h"

#include "tests/engine/object/Probe.h"

using namespace engine;
using namespace test;
using namespace rvx;

namespace {

class Dancer : public Component, public ITickable {
public:
    void Describe(Describer&);
    void Tick(int bpm) override { Notes().push_back(Name() + std::to_string(bpm)); }
};
DESCRIBE(Dancer) { BASES(ITickable) }

class BPMTickTest : public WorldTest {
protected:
    Ref<Object> MakeDancer(const char* name, Ref<Object> parent = {})
    {
        Ref<Object> object = CreateObject(name, parent);
        object->Add<Dancer>();
        return object;
    }
    Ref<BPMTick> ticker = CreateObject("Ticker")->Add<BPMTick>();
};

} // namespace

TEST_F(BPMTickTest, EachBeatIsToldInTheFirstFrameAfterIt)
{
    ticker->bpm = 100; // 0.6 s
    ticker->Add(MakeDancer("a"));
    std::vector<int> beats;
    for (int frame = 1; frame <= 120; ++frame) {
        // 1/64 is exact in binary, so no rounding error adds up. Beats at 0, 0.6, 1.2 and 1.8
        // seconds fall on 0, 38.4, 76.8 and 115.2 frames, and are told in frames 1, 39, 77 and
        // 116.
        Frames(1, 1 / 64.0);
        if (!TakeNotes().empty())
            beats.push_back(frame);
    }
    EXPECT_EQ(beats, (std::vector{1, 39, 77, 116}));
    EXPECT_EQ(ticker->beatIndex, 4);
    EXPECT_FLOAT_EQ(ticker->stepCrochet(), 0.15f);
    // A step is a quarter of a beat: 1.875 / 0.15 is 12.5, rounded down to 12.
    EXPECT_EQ(ticker->currentStep, 12); // at 1.875 s
    EXPECT_EQ(ticker->currentBeat, 3);

    Frames(1, 1.5); // two beats pass, but only one is reported
    EXPECT_EQ(TakeNotes(), "a100");
    EXPECT_EQ(ticker->beatIndex, 6);
}

TEST_F(BPMTickTest, OnlyLivingActiveListenersHearIt)
{
    ticker->bpm = 100;
    Ref<Object> parent = CreateObject("parent"), a = MakeDancer("a"), b = MakeDancer("b", parent), c = MakeDancer("c");
    // The second a, the object without a listener and the empty reference must be left out, which
    // leaves three.
    ticker->AddRange({a, b, a, c, CreateObject("deaf"), {}});
    EXPECT_EQ(ticker->listTick.size(), 3u);
    parent->SetActive(false);
    Frames();
    EXPECT_EQ(TakeNotes(), "a100 c100");
    parent->SetActive(true);
    ticker->Remove(a);
    Destroy(c);
    Frames(1, 0.7);
    EXPECT_EQ(TakeNotes(), "b100");
}

TEST_F(BPMTickTest, WithoutATempoNothingMoves)
{
    ticker->Add(MakeDancer("a"));
    Frames(10);
    EXPECT_EQ(TakeNotes(), "");
    EXPECT_EQ(ticker->currentStep, 0);
}
