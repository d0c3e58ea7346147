// Tests the effects of hits with their built-in templates.
#include "game/data/SettingController.h"
#include "game/play/hud/TouchEffect.h"
#include "game/stage/ComboTextEffect.h"
#include "game/stage/TextScoreBonusEffect.h"
#include "tests/Allocations.h"
#include "tests/game/play/hud/HudTest.h"

using namespace engine;
using namespace rvx;
using namespace test;

namespace {

/// Returns the digits that are shown, from the left.
std::string Digits(const std::vector<Ref<SpriteRenderer>>& places, const std::vector<SpriteRef>& pictures)
{
    // A digit is the index of its sprite among the pictures. With ten pictures, an unknown sprite
    // would give ':', which matches no expected text.
    std::string text;
    for (const Ref<SpriteRenderer>& place : places)
        if (place->GetObject().IsActive())
            text += char('0' + (std::find(pictures.begin(), pictures.end(), place->sprite) - pictures.begin()));
    return text;
}

} // namespace

// Plays judgement effects from a pool filled with the built-in template. A test that wants another
// look empties the pool and fills it anew, or makes a single effect outside it.
class JudgementTest : public HudTest {
protected:
    JudgementTest() { pool.CreateInstance(Resources::Template("play/hud/Judgement"), CreateObject("Stage")); }

    // Does not advance time, so two calls without frames between them count as hits of one chord.
    // Later hits are given a higher order.
    Ref<TextScoreBonusEffect> Play(std::string_view combo, TextScoreBonusEffect::JudgementKind kind, int order = 121)
    {
        Ref<TextScoreBonusEffect> effect = pool.Spawn(true)->Get<TextScoreBonusEffect>();
        effect->PlayEffectByState(kind, combo, "12ms", order);
        return effect;
    }
    std::string Shown(std::string_view combo)
    {
        Ref<TextScoreBonusEffect> effect = Play(combo, TextScoreBonusEffect::PERFECT);
        return Digits(effect->numSprites, effect->numSpritesSource);
    }

    GameObjectPool pool;
};

TEST_F(JudgementTest, RisesFadesAndReturns)
{
    Ref<TextScoreBonusEffect> effect = Play("7", TextScoreBonusEffect::GOOD);
    EXPECT_TRUE(effect->gTextGood->IsActive());
    EXPECT_FALSE(effect->gTextPerfect->IsActive());
    EXPECT_EQ(effect->mainText->Text(), "12ms");
    // Short numbers are filled up with zeros to three places.
    EXPECT_EQ(Digits(effect->numSprites, effect->numSpritesSource), "007");

    Frames(30);
    EXPECT_NEAR(effect->gTextGood->transform.LocalPosition().y, 0.3f, 0.02f);
    EXPECT_NEAR(effect->numSprites[1]->GetTransform().LocalPosition().y, 0.3f, 0.02f);
    Frames(16);
    EXPECT_LT(effect->mainText->Alpha(), 0.6f);
    // Brings the total to 62 frames, after which the effect has hidden itself and gone back to the
    // pool.
    Frames(16);
    EXPECT_FALSE(effect->container->IsActive());
    EXPECT_TRUE(pool.InUseList().empty());
    // The pool hands the same object out again, so position and alpha must be back at their
    // starting values, or the next hit would begin raised and faded.
    EXPECT_EQ(effect->gTextGood->transform.LocalPosition().y, 0);
    EXPECT_EQ(effect->gTextGood->Get<SpriteRenderer>()->color.a, 1);
    EXPECT_EQ(effect->mainText->Alpha(), 1);
    for (const Ref<SpriteRenderer>& digit : effect->numSprites) {
        EXPECT_EQ(digit->GetTransform().LocalPosition().y, 0);
        EXPECT_EQ(digit->color.a, 1);
    }
}

TEST_F(JudgementTest, WhatALookAddsGoesWithTheWord)
{
    Ref<TextScoreBonusEffect> effect = Make("combotexts/headline")->Get<TextScoreBonusEffect>(); // not from a pool
    // The ribbon is found by name, as it belongs to this look and is no field of the effect. It
    // must still fade in step with the word.
    Ref<SpriteRenderer> ribbon = effect->ratingContainer->Find("Ribbon")->Get<SpriteRenderer>();
    // The second round shows that the ribbon, faded by the first, starts opaque again.
    for (int hit = 1; hit <= 2; ++hit) {
        effect->PlayEffectByState(TextScoreBonusEffect::GOOD, "7", "12ms", 121);
        EXPECT_EQ(ribbon->color.a, 1) << hit;
        Frames(50);
        EXPECT_LT(ribbon->color.a, 0.6f);
        EXPECT_EQ(ribbon->color.a, effect->gTextGood->Get<SpriteRenderer>()->color.a);
        Frames(12);
    }
}

TEST_F(JudgementTest, ComboHasAtLeastThreeDigits)
{
    // Zero and an empty text show no number at all. Beyond four digits the first four are kept, so
    // 12345 appears as 1234.
    for (auto [combo, shown] :
         {std::pair("", ""), {"0", ""}, {"42", "042"}, {"123", "123"}, {"1234", "1234"}, {"12345", "1234"}})
        EXPECT_EQ(Shown(combo), shown) << combo;
}

TEST_F(JudgementTest, NumbersBetweenTurnsStandInTheMiddle)
{
    Ref<ComboTextEffect> effect = Make("ComboTextEffectEachTurn")->Get<ComboTextEffect>();
    // Lengths change up and down, so a place left over from a longer number would upset the
    // balance.
    for (int number : {28, 7, 128, 9}) {
        effect->Preview(number);
        // Both bounds start at the middle. A single digit at x = 0 leaves them there, and for
        // longer numbers the outermost digits must mirror each other.
        float left = 0, right = 0;
        for (const Ref<SpriteRenderer>& digit : effect->numSprites)
            if (digit->GetObject().IsActive()) {
                left = std::min(left, digit->GetTransform().LocalPosition().x);
                right = std::max(right, digit->GetTransform().LocalPosition().x);
            }
        EXPECT_FLOAT_EQ(left, -right) << number;
    }
}

TEST_F(JudgementTest, AQuickRunStaysReadableAndBounded)
{
    std::vector<Ref<TextScoreBonusEffect>> effects;
    // Hits five frames apart are too far from each other for a chord, so each one hides the one
    // before, and a single container stays visible.
    for (int hit = 1; hit <= 60; ++hit) {
        effects.push_back(Play(std::to_string(hit), TextScoreBonusEffect::PERFECT, 120 + hit));
        int shown = 0;
        for (const Ref<Object>& used : pool.InUseList())
            shown += used->Get<TextScoreBonusEffect>()->container->IsActive();
        EXPECT_EQ(shown, 1) << hit;
        EXPECT_EQ(effects.back()->numSprites[0]->GetTransform().LocalPosition().y, 0) << hit;
        Frames(5);
    }
    // An effect is in use for about 62 frames and a hit comes every five: 62 / 5 is 12.4, so at
    // most 13 are out at once. Hidden effects must go back as well, or the number would grow to
    // 60.
    EXPECT_LE(pool.InUseList().size(), 13u);

    // By now the pool has grown to the size it needs, so another hit has to get by with existing
    // objects. The number has four digits, more than those of the run.
    size_t before = AllocationCount();
    Play("1061", TextScoreBonusEffect::PERFECT);
    Frames(5);
    EXPECT_EQ(AllocationCount() - before, 0u);
}

TEST_F(JudgementTest, EachHitOfAChordShowsItsWord)
{
    using Kind = TextScoreBonusEffect::JudgementKind;
    Ref<TextScoreBonusEffect> first = Play("7", Kind::GOOD);
    Frames(2);
    // Two frames after the first, this hit still belongs to the same chord. The first word moves
    // up to make room, and only the latest combo number remains.
    Ref<TextScoreBonusEffect> second = Play("8", Kind::PERFECT, 122);
    EXPECT_TRUE(first->gTextGood->IsActiveInTree());
    EXPECT_FALSE(first->comboContainer->IsActive()) << "two combo numbers would cover each other";
    EXPECT_GT(first->gTextGood->transform.Position().y, second->gTextPerfect->transform.Position().y + 0.5f);
    EXPECT_EQ(Digits(second->numSprites, second->numSpritesSource), "008");

    Frames(6); // by then, the next hit no longer belongs to the chord
    Play("9", Kind::BAD, 123);
    EXPECT_FALSE(first->gTextGood->IsActiveInTree());
    EXPECT_FALSE(second->gTextPerfect->IsActiveInTree());
    // Lets all three effects return to the pool, so that the next one may be the object that was
    // lifted for the chord. Its container must be back at height zero.
    Frames(62);
    first = Play("10", Kind::GOOD);
    EXPECT_EQ(first->container->transform.LocalPosition().y, 0);
}

TEST_F(JudgementTest, WordsOfAChordStandApartInEveryLook)
{
    for (const char* look : {"rocket", "curtain", "whisper", "stamp"}) {
        // Removes the instances of the previous look, so that Spawn can only hand out the new one.
        pool.DestroyAll();
        pool.CreateInstance(Resources::Template(std::string("combotexts/") + look), CreateObject("Stage"));
        Ref<TextScoreBonusEffect> first = Play("7", TextScoreBonusEffect::GOOD);
        Ref<TextScoreBonusEffect> second = Play("8", TextScoreBonusEffect::PERFECT, 122);
        Frames(20); // the clips of the words are over
        EXPECT_GT(first->gTextGood->transform.Position().y, second->gTextPerfect->transform.Position().y + 0.5f)
            << look;
    }
}

TEST_F(JudgementTest, TheNumberNeverCoversTheWordInAnyLook)
{
    for (const char* look : {"default-combo-text", "curtain", "headline", "rocket", "spring", "stamp", "whisper"}) {
        const Ref<TextScoreBonusEffect> effect = Make(std::string("combotexts/") + look)->Get<TextScoreBonusEffect>();
        effect->PlayEffectByState(TextScoreBonusEffect::PERFECT, "7", "12ms", 121);
        // Starts above any distance expected here and keeps the smallest one seen, since word and
        // number move on their own and could meet in a single frame.
        float least = 10;
        for (int frame = 0; frame < 40; ++frame) {
            Frames();
            // The middle place is always shown, because 7 is filled up to 007. The difference is
            // signed, so a word below its number would fail too.
            least = std::min(least, effect->gTextPerfect->transform.Position().y -
                                        effect->numSprites[1]->GetTransform().Position().y);
        }
        EXPECT_GT(least, 0.4f) << look;
    }
}

TEST_F(JudgementTest, SettingsHideParts)
{
    SettingController::IsShowRating = false;
    Ref<TextScoreBonusEffect> effect = Play("5", TextScoreBonusEffect::BAD);
    // The effect reads the setting when it starts, so it can be set back at once. It is static and
    // would otherwise reach later tests.
    SettingController::IsShowRating = true;
    EXPECT_FALSE(effect->ratingContainer->IsActive());
    EXPECT_TRUE(effect->comboContainer->IsActive());
    SettingController::IsShowHUD = false;
    effect = Play("5", TextScoreBonusEffect::BAD);
    SettingController::IsShowHUD = true;
    EXPECT_FALSE(effect->comboContainer->IsActive());
    EXPECT_FALSE(effect->mainText->GetObject().IsActive());
    // An effect with hidden parts must still run to its end and return, or the pool would lose it.
    Frames(62);
    EXPECT_TRUE(pool.InUseList().empty());
}

TEST_F(JudgementTest, ShortFormHasOneLine)
{
    Ref<TextScoreBonusEffect> effect = Make("play/hud/Judgement")->Get<TextScoreBonusEffect>(); // not from a pool
    // Without a container the effect uses its short form: the combo goes into the main text as
    // x42, and the word's own picture stays off.
    effect->container = nullptr;
    effect->PlayEffectByState(TextScoreBonusEffect::COOL, "42", "", 1);
    EXPECT_EQ(effect->mainText->Text(), "x42");
    EXPECT_EQ(effect->mainText->color.b, 1);
    // The text has settled at its normal size by now.
    Frames(7);
    EXPECT_EQ(effect->mainText->GetTransform().LocalScale().x, 1);
    // After 62 frames in all, the text has faded out and stays that way.
    Frames(55);
    EXPECT_EQ(effect->mainText->Alpha(), 0);
    EXPECT_FALSE(effect->gTextCool->IsActive());
}

TEST_F(HudTest, TurnComboPopsUpAndGoes)
{
    Ref<ComboTextEffect> combo = Make("ComboTextEffectEachTurn")->Get<ComboTextEffect>();
    // Starts hidden, so that a size of 1 later can only come from the effect itself.
    combo->container->transform.SetLocalScale({});
    auto size = [&] { return combo->container->transform.LocalScale().x; };
    auto shown = [&](int number) {
        combo->ShowComboText(number);
        return Digits(combo->numSprites, combo->numSpritesSource);
    };
    // Unlike the judgement's number, this one shows a zero and is not filled up. It keeps the last
    // three digits, so 1234 becomes 234.
    EXPECT_EQ(shown(0), "0");
    EXPECT_EQ(shown(7), "7");
    EXPECT_EQ(shown(1234), "234");
    Frames(18);
    EXPECT_EQ(size(), 1);
    // Starts the time anew. The check 30 frames later is 48 frames after the first text, which
    // would be gone by then; 14 frames more make 44 for this one, and it has disappeared.
    combo->ShowComboText(12);
    Frames(30); // by now, the first text would have disappeared
    EXPECT_EQ(size(), 1);
    Frames(14);
    EXPECT_EQ(size(), 0);
    // A preview stays on the screen instead of disappearing after its time.
    combo->Preview(1234);
    Frames(100);
    EXPECT_EQ(size(), 1);
}

namespace {

class CountingTrigger : public DoTrigger {
public:
    void Describe(Describer&);
    void Trigger() override { ++count; }
    int count = 0;
};
DESCRIBE(CountingTrigger) { BASES(DoTrigger) }

} // namespace

TEST_F(HudTest, CountdownSetsCanBeTried)
{
    Ref<IntroData> set = CreateObject("Numbers")->Add<IntroData>();
    // Pointers to the three fields let one loop fill them all.
    for (Ref<Object>* step : {&set->readySprite, &set->setSprite, &set->goSprite}) {
        *step = CreateObject("Step");
        (*step)->Add<SpriteRenderer>();
    }
    auto shown = [&] {
        // Each picture has its own bit, so 1, 2 and 4 each mean that exactly one is visible.
        return set->readySprite->IsActive() + 2 * set->setSprite->IsActive() + 4 * set->goSprite->IsActive();
    };
    set->Preview();
    // Looks into the middle of each span of 30 frames, at frames 15, 45, 75 and 105, so that a
    // change a frame early or late does not matter. The first span shows nothing.
    for (int step : {0, 1, 2, 4}) {
        Frames(15);
        EXPECT_EQ(shown(), step);
        Frames(15);
    }
    // The last picture stays, fully opaque, long after its own span has ended.
    Frames(60);
    EXPECT_EQ(shown(), 4);
    EXPECT_EQ(set->goSprite->Get<SpriteRenderer>()->color.a, 1);
}

TEST_F(HudTest, SplashAnswersTheLane)
{
    Ref<TouchEffect> splash = Make("play/hud/Splash")->Get<TouchEffect>();
    // Replaces the template's triggers by counting ones. Eight are created but only the first four
    // listed, one for each lane; the others join later.
    splash->listTrigger.clear();
    std::vector<Ref<CountingTrigger>> triggers;
    for (int i = 0; i < 8; ++i) {
        triggers.push_back(splash->GetObject().Add<CountingTrigger>());
        if (i < 4)
            splash->listTrigger.push_back(triggers.back());
    }
    // Lane numbers wrap around at four: 5 % 4 is 1, for the trigger as for the colour.
    splash->Play(5);
    EXPECT_EQ(triggers[1]->count, 1);
    EXPECT_EQ(splash->particle->startColor, splash->colorLane[1]);
    EXPECT_TRUE(splash->particle->IsPlaying());
    splash->Stop(5); // the effect has no triggers for the end of a long note
    // Lane 3 now has no trigger of its own, and playing it must do no harm.
    splash->listTrigger.resize(2);
    splash->Play(3);

    // With eight triggers each lane has two, four places apart: lane 2 owns 2 and 6. Neither has
    // run so far, so the counts below start from zero.
    splash->listTrigger.assign(triggers.begin(), triggers.end());
    for (int i = 0; i < 100; ++i)
        splash->Play(2);
    // Each play runs exactly one of the two. If both are equally likely, about 50 each are
    // expected with a deviation of 5, so a count of 20 or less is practically ruled out.
    EXPECT_EQ(triggers[2]->count + triggers[6]->count, 100);
    EXPECT_GT(triggers[2]->count, 20);
    EXPECT_GT(triggers[6]->count, 20);

    splash->SetEffectDirection(true);
    EXPECT_EQ(splash->GetTransform().LocalScale().y, -1);
    // Sets the direction outright rather than toggling it, and the scale must return to exactly 1.
    splash->SetEffectDirection(false);
    EXPECT_EQ(splash->GetTransform().LocalScale().y, 1);
}
