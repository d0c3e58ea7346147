/*
 * Turns lane numbers into entries of the trigger and colour lists, and skips entries that are
 * missing or null, so a look may leave any of them out.
 */
#include "game/play/hud/TouchEffect.h"

#include "engine/base/Random.h"
#include "engine/object/Describe.h"

namespace rvx {

using namespace engine;

DESCRIBE(TouchEffect)
{
    FIELDS(particle, colorLane, listTrigger, listTriggerLongStart, listTriggerLongEnd, listTriggerStop, time, id)
    OPEN_CLASS()
}

static constexpr int Lanes = 4;

static void Fire(const TriggerList& triggers, int index)
{
    if (index >= 0 && index < int(triggers.size()) && triggers[size_t(index)])
        triggers[size_t(index)]->Trigger();
}

static void FireLane(const TriggerList& triggers, int lane)
{
    bool hasVariants = triggers.size() == 2 * Lanes;
    // With 8 triggers, lane 2 fires entry 2 or 6. With any other number, it fires entry 2 if there
    // is one.
    Fire(triggers, lane % Lanes + (hasVariants ? Lanes * SharedRandom().Int(0, 2) : 0));
}

void TouchEffect::Play(int lane)
{
    if (particle) {
        SetColorId(lane % Lanes);
        Get<Particles>()->Play();
    }
    FireLane(listTrigger, lane);
}

void TouchEffect::PlayLongStart(int lane) { FireLane(listTriggerLongStart, lane); }
void TouchEffect::PlayLongEnd(int lane) { FireLane(listTriggerLongEnd, lane); }
// Unlike a lane, the index isn't wrapped: 4 means the fifth entry.
void TouchEffect::Stop(int index) { Fire(listTriggerStop, index); }

void TouchEffect::SetColorId(int lane)
{
    // A lane without a colour keeps the one from the effect's last use.
    if (lane < int(colorLane.size()))
        particle->SetStartColor(colorLane[size_t(lane)]);
}

void TouchEffect::SetEffectDirection(bool isUpward)
{
    if (particle)
        particle->GetTransform().SetLocalScale({1, isUpward ? -1.0f : 1.0f, 1});
}

} // namespace rvx
