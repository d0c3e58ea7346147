/// Draws one picture over a figure of bones. Bones are ordinary child objects, so that clips can move them. If a part
/// of the picture lies on several bones, it bends smoothly between them.
///
///     Snake
///         +SpriteMesh  sprite=cast/snake
///         +SkeletonComponent  skeleton={parts=[{cut=[0 0 0.4 1] bones=[tail tail/belly tail/belly/neck]}
///             {cut=[0.5 0.5 0.5 0.5] pivot=[0.5 0] bones=[tail/belly/neck]}]}
///         tail
///             belly  at=[0 0.5]
///                 neck  at=[0 0.5]
#pragma once

#include "engine/view/SpriteMesh.h"

namespace engine {

struct SkeletonPart {
    void Describe(Describer&);

    Rect cut{0, 0, 1, 1};   ///< the part of the picture, as fractions from its bottom left
    Vec2 pivot{0.5f, 0.5f}; ///< the point of the cut that lies on the bone, if there is only one
    /// If there are several bones, they lie along the cut from its lower edge to its upper one, and the x axis of each
    /// bone points across it.
    std::vector<Ref<Object>> bones;
};

struct Skeleton {
    void Describe(Describer&);

    std::vector<SkeletonPart> parts; ///< the rearmost first
    Color color;                     ///< tint of all parts
};

/// Adapts the SpriteMesh of the same object to the pose of the bones. Runs after the animators.
class SkeletonComponent : public Component {
public:
    void Describe(Describer&);

    std::shared_ptr<Skeleton> skeleton;

    void OnLateFrame() override;

private:
    void AddRigid(SpriteMesh& mesh, const SkeletonPart& part, const Affine& toBone) const;
    void AddBending(SpriteMesh& mesh, const SkeletonPart& part, const std::vector<Affine>& bones) const;
};

} // namespace engine
