/// Bursts and streams of small sprites. They move with their object, and a scale of (1, -1, 1) turns the whole effect
/// upside down.
#pragma once

#include "engine/base/Random.h"
#include "engine/graphics/Material.h"
#include "engine/view/Renderable.h"

namespace engine {

/// A range from which each particle gets a random value.
struct Span {
    void Describe(Describer&);

    float least = 0, most = 0;
};

class Particles : public Renderable {
public:
    void Describe(Describer&);

    std::vector<SpriteRef> sprites; ///< each particle gets one of them
    std::shared_ptr<Material> material;
    Color startColor;
    int burst = 12;       ///< number of particles that appear at once when it starts
    float rate = 0;       ///< particles per second while it plays
    float duration = 1;   ///< seconds in which new particles appear
    bool isLoop = false;  ///< repeats without end; each round begins with a burst
    bool autoPlay = true; ///< plays each time the component is enabled

    Span lifetime{0.4f, 0.6f}; ///< in seconds
    Span speed{2, 4};          ///< units per second
    Span size{1, 1};           ///< factor of the sprite's size
    Span spin;                 ///< degrees per second
    float direction = 90;      ///< degrees: 0 to the right, 90 up
    float spread = 360;        ///< in degrees, half of them on each side of the direction
    float radius = 0;          ///< of the circle in which particles begin
    /// Size of a rectangle in which the circle's middle is chosen at random, for example for rain.
    Vec2 area;
    Vec2 gravity;      ///< change of the velocity per second, in units per second
    float drag = 0;    ///< share of the speed that is lost per second
    float endSize = 0; ///< factor of the size at the end of the lifetime
    bool fades = true;
    bool turned = false; ///< sprites point in the direction in which they start

    /// Starts from the beginning. Existing particles stay.
    void Play();
    /// Creates no new particles. Existing ones stay until the end of their lifetime.
    void Stop();
    void Clear();
    void SetStartColor(const Color& color) { startColor = color; }
    bool IsPlaying() const { return isPlaying || !flying.empty(); }

    void OnEnabled() override;
    void OnDisabled() override;
    void Draw(DrawList& list, const Camera* camera) override;

private:
    struct Particle {
        Vec2 place, velocity;
        float age, life, size, angle, spin;
        Color color;
        const Sprite* sprite;
    };

    void Emit(int count);
    void Advance(float seconds);

    std::vector<Particle> flying;
    Random random;
    float played = 0, owed = 0; ///< seconds of this round; fraction of the next particle
    bool isPlaying = false;
};

} // namespace engine
