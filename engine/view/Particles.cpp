/*
 * Simulates short-lived sprites and adds them to the draw list. One callback for all running
 * effects first counts their particles and then advances each effect, so that they share one
 * limit. Play begins a round with a burst; Advance moves the particles, removes the old ones and,
 * while the round lasts, emits new ones at the given rate. Places are relative to the object until
 * Draw converts them to the world.
 */
#include "engine/view/Particles.h"

#include "engine/object/Describe.h"
#include "engine/object/Running.h"
#include "engine/object/Time.h"
#include "engine/object/World.h"
#include "engine/view/Quality.h"

#include <algorithm>

namespace engine {

DESCRIBE(Span) { FIELDS(least, most) }

DESCRIBE(Particles)
{
    OPEN_CLASS()
    BASES(Renderable)
    FIELDS(sprites, material, startColor, burst, rate, duration, isLoop, autoPlay)
    FIELDS(lifetime, speed, size, spin, direction, spread, radius, area, gravity, drag, endSize, fades, turned)
    CALLABLE(Play, Stop, Clear)
}

namespace {

constexpr size_t MostFlying = 500;
/// Limit for all running effects together, because a stage from outside may have thousands of them.
constexpr size_t MostTogether = 5000;
// Emit raises it, but nothing lowers it when particles vanish. It may be too high until the next
// frame counts afresh.
size_t together = 0;

} // namespace

void Particles::OnEnabled()
{
    static const InFrame inFrame(Phase::Animators, [] {
        together = 0;
        ForEachRunning<Particles>([](Particles& particles) { together += particles.flying.size(); });
        ForEachRunning<Particles>([](Particles& particles) { particles.Advance(Time::Delta()); });
    });
    if (autoPlay)
        Play();
}

void Particles::OnDisabled()
{
    isPlaying = false;
    Clear();
}

void Particles::Play()
{
    isPlaying = true;
    played = owed = 0;
    // Rounded up, so that a small burst doesn't vanish at low quality: 1 particle at a share of
    // 0.25 is still 1, and 12 become 3.
    Emit(int(std::ceil(float(burst) * Quality::EffectShare())));
}

void Particles::Stop() { isPlaying = false; }

void Particles::Clear() { flying.clear(); }

void Particles::Emit(int count)
{
    auto any = [&](const Span& span) { return random.Float(span.least, span.most); };
    auto hasRoom = [this] { return flying.size() < MostFlying && together < MostTogether; };
    // Particles that find no room are dropped, not made up for later.
    for (; count > 0 && hasRoom() && !sprites.empty(); --count, ++together) {
        const Sprite* sprite = sprites[random.Index(sprites.size())].get();
        // Direction 90 with spread 60 gives angles from 60 to 120.
        const float angle = direction + spread * random.Float(-0.5f, 0.5f), radians = angle * DegreesToRadians;
        const Vec2 ahead{std::cos(radians), std::sin(radians)};
        const Vec2 start{area.x * random.Float(-0.5f, 0.5f), area.y * random.Float(-0.5f, 0.5f)};
        // A turned sprite is taken to point up in its picture, so at 90 degrees it needs no
        // rotation. The minimum lifetime keeps Draw from dividing by zero.
        flying.push_back({start + ahead * (radius * random.Float()), ahead * any(speed), 0,
                          std::max(0.01f, any(lifetime)), any(size), turned ? angle - 90 : 0, any(spin), startColor,
                          sprite});
    }
}

void Particles::Advance(float seconds)
{
    // Without the limit, a strong drag in a slow frame would reverse the motion: 20 over 0.1 s
    // would give -1.
    const float kept = std::max(0.0f, 1 - drag * seconds);
    for (Particle& particle : flying) {
        particle.age += seconds;
        particle.velocity = (particle.velocity + gravity * seconds) * kept;
        particle.place += particle.velocity * seconds;
        particle.angle += particle.spin * seconds;
    }
    std::erase_if(flying, [](const Particle& particle) { return particle.age >= particle.life; });

    if (!isPlaying)
        return;
    played += seconds;
    // Carries fractions from frame to frame: at full share, a rate of 20 owes a third of a
    // particle per 1/60 s, so one appears about every third frame. The bounds keep the conversion
    // to int in range.
    owed = std::max(0.0f, std::min(float(MostFlying), owed + rate * seconds * Quality::EffectShare()));
    Emit(int(owed));
    owed -= std::floor(owed);
    if (played < duration)
        return;
    if (isLoop)
        Play();
    else
        isPlaying = false;
}

void Particles::Draw(DrawList& list, const Camera* camera)
{
    const Affine& toWorld = GetTransform().ToWorld();
    DrawStyle style{KeyFor(camera), {}, material.get()};
    for (const Particle& particle : flying) {
        if (!particle.sprite)
            continue;
        const float progress = particle.age / particle.life, scale = particle.size * Lerp(1, endSize, progress);
        const float radians = particle.angle * DegreesToRadians;
        const float cosine = std::cos(radians) * scale, sine = std::sin(radians) * scale;
        style.color = particle.color;
        // Fades slowly at first: at half of its lifetime, a particle keeps 75% of its opacity.
        if (fades)
            style.color.a *= 1 - progress * progress;
        list.Add(style, *particle.sprite,
                 toWorld * Affine{cosine, sine, -sine, cosine, particle.place.x, particle.place.y});
    }
}

} // namespace engine
