/*
 * Plays the effect for one hit and hands the object back to its pool at the end. With a container,
 * the long form makes room among earlier effects, fills in word, text and digits, remembers their
 * resting heights, and animates them; the end of the animation restores everything for the next
 * use. Without a container, only the word and one line of text appear. Both forms share the word
 * shown last, which the code that runs at the end relies on.
 */
#include "game/stage/TextScoreBonusEffect.h"

#include "engine/motion/TransformTweens.h"
#include "engine/object/Describe.h"
#include "engine/object/Time.h"
#include "engine/ui/InterfaceTweens.h"
#include "game/data/SettingController.h"

#include <algorithm>

namespace rvx {

using namespace engine;

DESCRIBE(TextScoreBonusEffect)
{
    BASES(PoolItemComponent)
    FIELDS(colorEffectBad, colorEffectCool, colorEffectGood, colorEffectPerfect)
    FIELDS(gTextBad, gTextCool, gTextGood, gTextPerfect, container, ratingContainer, comboContainer)
    FIELDS(mainText, numSprites, numSpritesSource, id)
    OPEN_CLASS()
}

static void SetHeight(Transform& transform, float y)
{
    Vec3 place = transform.LocalPosition();
    transform.SetLocalPosition({place.x, y, place.z});
}

// Collects the pictures below the rating container, including inactive ones. The four words are
// taken out, because the shown word is faded separately.
void TextScoreBonusEffect::OnCreated()
{
    ornaments.clear();
    if (!ratingContainer)
        return;
    ornaments = ratingContainer->AllInChildren<SpriteRenderer>(true);
    std::erase_if(ornaments, [this](const Ref<SpriteRenderer>& picture) {
        const Ref<Object> words[] = {gTextBad, gTextCool, gTextGood, gTextPerfect};
        return std::ranges::count(words, Ref<Object>(&picture->GetObject())) > 0;
    });
}

// Lists of any other length are left alone, so running this again after the fourth digit was added
// changes nothing.
void TextScoreBonusEffect::OnStarted()
{
    // Older templates list only three digits, but contain a fourth one, which combos of a thousand need.
    if (numSprites.size() != 3)
        return;
    Ref<Object> digits = numSprites[0]->GetObject().Parent();
    if (digits && digits->ChildCount() >= 4)
        if (Ref<SpriteRenderer> fourth = digits->Child(3)->Get<SpriteRenderer>())
            numSprites.push_back(fourth);
}

void TextScoreBonusEffect::PlayEffectByState(JudgementKind state, std::string_view combo, std::string_view text,
                                             int sortingOrder)
{
    switch (state) {
    case PERFECT:
        return PlayTextEffect(gTextPerfect, combo, text, colorEffectPerfect, sortingOrder);
    case GOOD:
        return PlayTextEffect(gTextGood, combo, text, colorEffectGood, sortingOrder);
    case COOL:
        return PlayTextEffect(gTextCool, combo, text, colorEffectCool, sortingOrder);
    case BAD:
        return PlayTextEffect(gTextBad, combo, text, colorEffectBad, sortingOrder);
    }
}

// The long form, unless there is no container. `color` is used only by the short form.
void TextScoreBonusEffect::PlayTextEffect(Ref<Object> gTextEffect, std::string_view combo, std::string_view text,
                                          const Color& color, int sortingOrder)
{
    if (!container) {
        std::string line = "x";
        // `text` is dropped here: a combo of "12" is shown as "x12". The view refers to `line`,
        // which lives until the call returns.
        return PlayTextEffect(gTextEffect, line += combo, color, sortingOrder);
    }
    // Takes back the steps from the previous use, for example 1.5 down after two steps of 0.75,
    // and leaves `steppedUp` at 0.
    StepUp(-steppedUp);
    // Must be set before MakeRoomAmongEarlier, which measures the age of the other effects against
    // it.
    startTime = Time::Now();
    MakeRoomAmongEarlier();
    container->SetActive(true);
    ratingContainer->SetActive(SettingController::IsShowRatingStatus());
    comboContainer->SetActive(SettingController::IsShowComboStatus());
    mainText->GetObject().SetActive(SettingController::IsShowHUD);
    ShowWord(gTextEffect, sortingOrder);
    mainText->SetText(text);
    ShowDigits(combo, sortingOrder);
    mainText->GetTransform().SetLocalScale({0.5f, 0.5f, 0});

    // The order matters: old tweens must no longer move the parts when their heights are read, and
    // the heights must be read before RiseAndFade starts. The parts are expected to be at rest, as
    // Finish leaves them.
    KillTweens(this);
    RememberPlaces();
    RiseAndFade();
}

// Hides all four words first, because the object may still show one from its previous use. The
// chosen word needs a SpriteRenderer.
void TextScoreBonusEffect::ShowWord(Ref<Object> word, int sortingOrder)
{
    for (const Ref<Object>& any : {gTextBad, gTextCool, gTextGood, gTextPerfect})
        any->SetActive(false);
    word->SetActive(true); // also starts the animations on it
    word->Get<SpriteRenderer>()->sortingOrder = sortingOrder;
    shownWord = word;
}

// Fills up with zeros to three places: "7" is shown as 007, and "1234" uses four places. An empty
// combo or "0" shows no digits. Other characters than decimal digits aren't allowed, because each
// one serves as an index.
void TextScoreBonusEffect::ShowDigits(std::string_view combo, int sortingOrder)
{
    constexpr size_t LeastPlaces = 3;
    size_t zeros = combo.size() < LeastPlaces ? LeastPlaces - combo.size() : 0;
    size_t count = combo.empty() || combo == "0" ? 0 : zeros + combo.size();
    for (size_t i = 0; i < numSprites.size(); ++i) {
        SpriteRenderer& place = *numSprites[i];
        place.GetObject().SetActive(i < count);
        if (i >= count)
            continue;
        // For "42" there is one zero, so place 0 shows 0, place 1 shows `combo[0]`, and place 2
        // shows `combo[1]`.
        place.SetSprite(numSpritesSource[i < zeros ? 0 : size_t(combo[i - zeros] - '0')]);
        place.sortingOrder = sortingOrder;
    }
}

/// Makes room for this effect while earlier ones are still visible. Hides earlier effects, because overlapping numbers
/// can't be read. In a chord the words of all hits stay visible, and earlier ones move up.
void TextScoreBonusEffect::MakeRoomAmongEarlier()
{
    // Hits at most this far apart count as one chord. With three such hits, the first word ends up
    // 1.5 higher and the second 0.75.
    constexpr double Chord = 0.07; // seconds
    constexpr float WordHeight = 0.75f;
    if (!pool)
        return;
    Vec2 here = GetTransform().Position().XY();
    for (const Ref<Object>& object : pool->InUseList()) {
        if (!object || object.Get() == &GetObject())
            continue;
        Ref<TextScoreBonusEffect> earlier = object->Get<TextScoreBonusEffect>();
        // Skips short forms and effects that stand elsewhere. The position of the whole object is
        // compared, not that of its container, so effects that have already moved up are still
        // recognised.
        if (!earlier || !earlier->container || (object->transform.Position().XY() - here).Length() >= 0.01f)
            continue;
        if (startTime - earlier->startTime > Chord) {
            // Only hidden, not released: a release could change the list that this loop runs over.
            // The effect's own sequence still ends in Finish.
            earlier->container->SetActive(false);
            continue;
        }
        earlier->comboContainer->SetActive(false);
        earlier->mainText->GetObject().SetActive(false);
        earlier->StepUp(WordHeight);
    }
}

/// Moves the container, so that everything that a look animates in it moves along.
void TextScoreBonusEffect::StepUp(float height)
{
    // Keeps the sum of all steps, so that the next PlayTextEffect can undo them.
    steppedUp += height;
    SetHeight(container->transform, container->transform.LocalPosition().y + height);
}

// Records the local heights from which RiseAndFade computes its targets and to which Finish
// returns. `digitHeights` has the same order and length as `numSprites`.
void TextScoreBonusEffect::RememberPlaces()
{
    wordHeight = shownWord->transform.LocalPosition().y;
    digitHeights.clear();
    for (const Ref<SpriteRenderer>& digit : numSprites)
        digitHeights.push_back(digit->GetTransform().LocalPosition().y);
}

// First the word and the digits rise by 0.3, the digits faster. Then they sink to 0.2 above their
// resting height while everything fades. A word at height 1 thus goes to 1.3 and then to 1.2. The
// two steps take 0.5 seconds each.
void TextScoreBonusEffect::RiseAndFade()
{
    constexpr float Top = 0.3f, Rest = 0.2f;
    Ref<SpriteRenderer> word = shownWord->Get<SpriteRenderer>();

    Sequence sequence(this);
    sequence.Append(MoveY(shownWord, wordHeight + Top, 0.5f));
    for (size_t i = 0; i < numSprites.size(); ++i)
        sequence.Join(MoveY(numSprites[i], digitHeights[i] + Top, 0.2f));

    sequence.Append(MoveY(shownWord, wordHeight + Rest, 0.3f)).Join(Fade(word, 0, 0.5f));
    for (const Ref<SpriteRenderer>& ornament : ornaments)
        sequence.Join(Fade(ornament, 0, 0.5f));
    for (size_t i = 0; i < numSprites.size(); ++i)
        sequence.Join(MoveY(numSprites[i], digitHeights[i] + Rest, 0.3f)).Join(Fade(numSprites[i], 0, 0.5f));
    sequence.Join(Fade(mainText, 0, 0.5f));
    sequence.OnComplete([this] { Finish(); });
}

// Puts heights and opacity back, since the same object is used again for later hits. The offset
// from StepUp remains until the next PlayTextEffect. The release comes last, because the pool may
// hand out the object from then on.
void TextScoreBonusEffect::Finish()
{
    container->SetActive(false);
    SetHeight(shownWord->transform, wordHeight);
    shownWord->Get<SpriteRenderer>()->SetAlpha(1);
    for (const Ref<SpriteRenderer>& ornament : ornaments)
        ornament->SetAlpha(1);
    for (size_t i = 0; i < digitHeights.size(); ++i) {
        SetHeight(numSprites[i]->GetTransform(), digitHeights[i]);
        numSprites[i]->SetAlpha(1);
    }
    mainText->SetAlpha(1);
    ReturnToPool();
}

void TextScoreBonusEffect::ReturnToPool()
{
    if (pool)
        pool->Release(&GetObject());
}

void TextScoreBonusEffect::PlayTextEffect(Ref<Object> gTextEffect, std::string_view text, const Color& color,
                                          int sortingOrder)
{
    ShowWord(gTextEffect, sortingOrder);
    mainText->SetText(text);
    mainText->SetColor(color);
    // The sequence below carries `mainText` as its id, so this call stops one that is still
    // running from an earlier use.
    KillTweens(mainText);
    mainText->GetTransform().SetLocalScale({0.5f, 0.5f, 0});

    Sequence sequence(this);
    // The text grows from half to full size, stays for 0.5 seconds, and fades: 1 second in all.
    sequence.Append(Scale(mainText, Vec3{1, 1, 1}, 0.1f)).Interval(0.5f).Append(Fade(mainText, 0, 0.4f)).Id(mainText);
    sequence.OnComplete([this] {
        shownWord->SetActive(false);
        ReturnToPool();
    });
}

// Starts no sequence, so nothing is hidden or returned to the pool afterwards.
void TextScoreBonusEffect::Preview()
{
    constexpr int Order = 200;
    if (container)
        container->SetActive(true);
    gTextPerfect->SetActive(true);
    gTextPerfect->Get<SpriteRenderer>()->sortingOrder = Order;
    for (size_t i = 0; i < numSprites.size(); ++i) {
        numSprites[i]->GetObject().SetActive(true);
        // Each place shows its own index, 0, 1, 2 and so on, so there must be at least as many
        // digit pictures as places.
        numSprites[i]->SetSprite(numSpritesSource[i]);
        numSprites[i]->sortingOrder = Order;
    }
}

} // namespace rvx
