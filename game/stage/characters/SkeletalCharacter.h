/// A singer that is drawn as a mesh over bones. It reacts to the same triggers as other singers, but doesn't dance from
/// side to side or repeat its pose while a note is held.
#pragma once

#include "engine/view/Skeleton.h"
#include "game/stage/characters/Character.h"

namespace rvx {

class SkeletalCharacter : public Character {
public:
    void Describe(engine::Describer&);

    // Components of the same object
    engine::Ref<engine::SkeletonComponent> skeletonComponent;
    std::shared_ptr<engine::Skeleton> skeleton; ///< holds the tint
    engine::Ref<engine::SpriteMesh> meshRenderer;

    Art GetArt() const override { return Art::Skeleton; }

    using Character::Sing;
    void Sing(int lane) override;
    void SingLongStart(int lane) override;
    void SingLongEnd(int lane) override;
    void MissNote(int lane) override;
    void Idle(int bpm) override;

    using Character::SetColor;
    void SetColor(std::shared_ptr<RVXColor> newColor) override; ///< changes the colour without a transition
    void SetAlpha(float alpha) override;
    float GetAlpha() const override { return skeleton ? skeleton->color.a : 1; }
    void SetSortingOrder(int order) override;
    int GetSortingOrder() const override { return meshRenderer ? meshRenderer->sortingOrder : 0; }

    engine::Vec3 GetCenterPosition() const override;
    engine::Vec3 GetBottomPosition() const override;
    engine::Vec3 GetLeftPosition() const override { return GetCenterPosition() - engine::Vec3{offsetShowCam, 0, 0}; }
    engine::Vec3 GetRightPosition() const override { return GetCenterPosition() + engine::Vec3{offsetShowCam, 0, 0}; }

    void OnCreated() override;
    void OnStarted() override;

private:
    /// Starts the pose for a lane. If the figure has none for lanes 4 to 7, uses those of lanes 0 to 3.
    void TriggerPose(const char* action, int lane);
    void Tint(const engine::Color& tint);
};

} // namespace rvx
