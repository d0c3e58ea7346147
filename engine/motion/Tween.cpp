/*
 * Lets handles reach the tween records that Tweens keeps in slots, and builds sequences of them. A
 * handle holds a slot and a generation, and Find returns the record only while the generation
 * still fits and the tween hasn't ended, so later calls do nothing. Sequence::Add turns a tween
 * into a step at a time within the sequence, and from then on Tweens runs it as part of that
 * sequence.
 */
#include "engine/motion/Tween.h"

#include "engine/base/Log.h"
#include "engine/motion/Tweens.h"

#include <algorithm>

namespace engine {

TweenId::TweenId(std::string_view text)
{
    // FNV-1a. The top bit distinguishes texts from objects.
    value = 0xcbf29ce484222325;
    for (char c : text)
        value = (value ^ uint8_t(c)) * 0x100000001b3;
    value = text.empty() ? 0 : value | 1ull << 63;
}

Tween::Tween(uint32_t slot) : slot(slot), generation(Tweens::Get().At(slot).generation), isFirst(true) {}

Tween detail::NewTween(const TweenOwner& owner, float seconds, MotionPlace*& place)
{
    if (!owner.isScene && !owner.target)
        return {};
    uint32_t slot = Tweens::Get().Create(owner, seconds);
    place = &Tweens::Get().At(slot).motion;
    return Tween(slot);
}

TweenRecord* Tween::Find() const
{
    // An empty handle has generation 0 and must not reach slot 0, which may belong to another
    // tween.
    if (!generation)
        return nullptr;
    TweenRecord& tween = Tweens::Get().At(slot);
    // Free raises the generation before a slot is used again, so an old handle doesn't reach the
    // next tween there.
    return tween.generation == generation && !tween.ended ? &tween : nullptr;
}

/// Also returns null for a step of a sequence, because the sequence has already added up its times.
TweenRecord* Tween::FindToChange() const
{
    TweenRecord* tween = Find();
    if (!tween || !tween->isStep)
        return tween;
    LogError("set the options of a tween before adding it to a sequence");
    return nullptr;
}

Tween::Callbacks* Tween::FindCallbacks() const
{
    TweenRecord* tween = Find();
    return tween ? &tween->callbacks : nullptr;
}

void Tween::ApplyAtOnce()
{
    if (TweenRecord* tween = Find())
        Tweens::Get().ApplyAtOnce(*tween);
}

Tween& Tween::Delay(float seconds)
{
    if (TweenRecord* tween = FindToChange())
        tween->delay = seconds > 0 ? seconds : 0;
    return *this;
}

Tween& Tween::Ease(engine::Ease ease)
{
    if (TweenRecord* tween = Find())
        tween->ease = ease;
    return *this;
}

Tween& Tween::Loops(int count, Loop loop)
{
    if (TweenRecord* tween = FindToChange()) {
        tween->cycles = count < 0 ? -1 : std::max(count, 1);
        tween->backAndForth = loop == Loop::BackAndForth;
    }
    return *this;
}

Tween& Tween::Id(TweenId id)
{
    // Replaces an earlier id, but KillTweens still finds the tween by its target.
    if (TweenRecord* tween = Find())
        tween->id = id;
    return *this;
}

Tween& Tween::Unscaled()
{
    if (TweenRecord* tween = Find())
        tween->unscaled = true;
    return *this;
}

void Tween::Kill(bool complete)
{
    if (TweenRecord* tween = Find())
        Tweens::Get().Kill(*tween, complete);
}

void KillTweens(TweenId id, bool complete) { Tweens::Get().KillAll(id, complete); }
bool HasTweens(TweenId id) { return Tweens::Get().HasAny(id); }

Sequence::Sequence(TweenOwner owner)
{
    detail::MotionPlace* place = nullptr;
    Tween::operator=(detail::NewTween(owner, 0, place));
    if (TweenRecord* sequence = Find())
        sequence->isSequence = true;
}

Sequence& Sequence::Add(const Tween& tween, double TweenRecord::* when)
{
    TweenRecord *sequence = Find(), *step = tween.Find();
    if (!step || step == sequence)
        return *this;
    if (!sequence) {
        step->ended = true; // a step must not run without its sequence
        return *this;
    }
    if (step->isStep) {
        LogError("a tween can't be added to sequences twice");
        return *this;
    }
    if (step->IsEndless()) {
        LogError("an endless step would block its sequence for ever, so it runs only once");
        step->cycles = 1;
    }
    step->isStep = true;
    // The tween may already have run or been applied at once, so it begins anew and reads its
    // start value when its time comes.
    step->begun = step->isMotionDone = false;
    double at = sequence->*when;
    // Steps stay sorted by time, which PlaceSteps needs, since it stops at the first one that lies
    // ahead.
    sequence->steps.push_back({tween.slot, at});
    sequence->lastStep = at;
    // A joined step may be shorter than the one before it. After an appended step of 0.5 seconds
    // and a joined one of 0.8, both without delay, lastStep is 0 and end is 0.8, where the next
    // Append starts.
    sequence->end = std::max(sequence->end, at + step->Span());
    return *this;
}

Sequence& Sequence::Append(const Tween& tween) { return Add(tween, &TweenRecord::end); }
Sequence& Sequence::Join(const Tween& tween) { return Add(tween, &TweenRecord::lastStep); }

Sequence& Sequence::Interval(float seconds)
{
    // lastStep stays, so Join still starts with the step before the pause.
    if (TweenRecord* sequence = Find(); sequence && seconds > 0)
        sequence->end += seconds;
    return *this;
}

Sequence& Sequence::PrependInterval(float seconds)
{
    TweenRecord* sequence = Find();
    if (!sequence || !(seconds > 0))
        return *this;
    for (TweenRecord::Step& step : sequence->steps)
        step.at += seconds;
    sequence->lastStep += seconds;
    sequence->end += seconds;
    return *this;
}

} // namespace engine
