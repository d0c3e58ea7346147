/// Bursts and streams of small sprites. They move with their object: a scale of (1, -1, 1) turns the whole effect over.
#pragma once

#include "engine/base/Random.h"
#include "engine/graphics/Material.h"
#include "engine/view/Renderable.h"

namespace engine {

/// A value drawn anew for each particle.
struct Span {
    void Describe(Describer&);

    float least = 0, most = 0;
};

class Particles : public Renderable {
public:
    void Describe(Describer&);

    std::vector<SpriteRef> sprites; ///< one of them for each particle
    std::shared_ptr<Material> material;
    Color startColor;
    int burst = 12;       ///< at once when it plays
    float rate = 0;       ///< a second, while it plays
    float duration = 1;   ///< seconds of the stream
    bool isLoop = false;  ///< a stream without end; each round begins with a burst
    bool autoPlay = true; ///< each time it is switched on

    Span lifetime{0.4f, 0.6f}; ///< seconds
    Span speed{2, 4};          ///< units a second
    Span size{1, 1};           ///< factor of the sprite's size
    Span spin;                 ///< degrees a second
    float direction = 90;      ///< degrees: 0 to the right, 90 up
    float spread = 360;        ///< degrees, half of them on either side
    float radius = 0;          ///< of the circle in which they begin
    Vec2 area;                 ///< size of the rectangle over which that circle is spread, as rain needs it
    Vec2 gravity;              ///< units a second, each second
    float drag = 0;            ///< share of the speed lost each second
    float endSize = 0;         ///< factor at the end of the life
    bool fades = true;
    bool turned = false; ///< sprites point where they fly

    /// Starts afresh; what still flies stays.
    void Play();
    /// No new ones; what flies ends by itself.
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
    float played = 0, owed = 0; ///< seconds of this round; parts of particles
    bool isPlaying = false;
};

} // namespace engine
