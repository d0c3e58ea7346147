/// A gun of the shooting mode. Dragging a finger anywhere moves its sight sideways, and the sight follows the mouse
/// pointer. The gun turns towards the sight.
#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/object/Asset.h"
#include "engine/view/Particles.h"

#include <string>
#include <vector>

namespace engine {
struct Touch;
}

namespace rvx {

class GunController : public engine::Component {
public:
    using ObjectRef = engine::Ref<engine::Object>;

    void Describe(engine::Describer&);

    static inline engine::Ref<GunController> ins; ///< the one that was started last

    ObjectRef gunSightTrans;
    ObjectRef gunTrans; ///< the gun itself; pictures in it point upwards
    engine::Ref<engine::Particles> gunShotEff;
    engine::Ref<engine::AudioSource> audioSource;
    std::string gunID; ///< the name of its template

    float defaultSightX = 0;
    engine::Vec3 gunLocalPosition{0.5f, -1.15f, -8};
    /// Rotation of the gun at rest, in degrees. The second value is its yaw while the sight is in the middle of its
    /// range.
    engine::Vec3 gunLocalRotation{-13, -20, 0};
    float minSightX = -3, maxSightX = 3;

    void SetGunPosXConfig(float min, float max);
    void SetSize(float newSize); ///< changes the gun only; the sight stays as large as the notes
    void PlayShotEff() { PlayShot(false); }
    void PlayShotEffLoop() { PlayShot(true); }
    void StopShotEffLoop(); ///< also returns the gun to its rest position

    void OnStarted() override;
    void OnFrame() override;

private:
    bool FollowsMouse();
    void Drag();
    void Aim(float x);
    void PlayShot(bool isLoop);
    void RestartShotEffect();
    void Recoil();

    float size = 1;
    static constexpr int NoFinger = -1;
    int draggedBy = NoFinger;
    float touchStartX = 0; ///< pixels: position of the finger when it came down
    float sightStartX = 0; ///< position of the sight at that moment
    engine::Vec2 mouse;    ///< last known position of the mouse
};

/// All guns, in the order in which they are shown.
class GunsConfig : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<GunController>> listGuns; ///< templates

    /// Returns the gun with this id, else the first one. Returns null if the list is empty.
    engine::Ref<GunController> GetGun(std::string_view id) const;
};

} // namespace rvx
