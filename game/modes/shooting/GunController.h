/// A gun of the shooting mode. A finger that is dragged anywhere moves its sight sideways; the mouse has it below the
/// pointer. The gun turns after it.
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
    /// Degrees: how it rests. The second one, its yaw, belongs to the middle of the range.
    engine::Vec3 gunLocalRotation{-13, -20, 0};
    float minSightX = -3, maxSightX = 3;

    void SetGunPosXConfig(float min, float max);
    void SetSize(float newSize); ///< of the gun; the sight stays as large as the notes
    void PlayShotEff() { PlayShot(false); }
    void PlayShotEffLoop() { PlayShot(true); }
    void StopShotEffLoop(); ///< and back to rest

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
    float touchStartX = 0; ///< pixels: where the finger came down
    float sightStartX = 0; ///< and where the sight was then
    engine::Vec2 mouse;    ///< where the sight has followed it
};

/// All guns, in the order in which they are shown.
class GunsConfig : public engine::Asset {
public:
    void Describe(engine::Describer&);

    std::vector<engine::Ref<GunController>> listGuns; ///< templates

    /// The first one, when there is no such gun.
    engine::Ref<GunController> GetGun(std::string_view id) const;
};

} // namespace rvx
