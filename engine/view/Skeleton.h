/// Stretches one picture over a figure of bones. Bones are plain child objects, so clips move them like any part; where
/// several carry a piece of the picture, it bends softly between them.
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

    Rect cut{0, 0, 1, 1};   ///< what of the picture, as shares from its bottom left
    Vec2 pivot{0.5f, 0.5f}; ///< of the cut: lies on a single bone
    /// Several: from the lower edge of the cut to the upper one. Each bone's x axis lies across.
    std::vector<Ref<Object>> bones;
};

struct Skeleton {
    void Describe(Describer&);

    std::vector<SkeletonPart> parts; ///< the rearmost first
    Color color;                     ///< the tint of all
};

/// Brings the mesh beside it into the pose of the bones, after the animators.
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
