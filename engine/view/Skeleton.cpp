/*
 * Rebuilds the triangles of a SpriteMesh from the current pose of its bones. A part with one
 * active bone becomes a rigid rectangle, and a part with more becomes a strip along a curve
 * through them. Both append corners in pairs, left before right and lower before upper, and
 * CloseQuad relies on that order.
 */
#include "engine/view/Skeleton.h"

#include "engine/object/Describe.h"

namespace engine {

DESCRIBE(SkeletonPart) { FIELDS(cut, pivot, bones) }

DESCRIBE(Skeleton)
{
    OPEN_CLASS()
    FIELDS(parts, color)
}

DESCRIBE(SkeletonComponent)
{
    OPEN_CLASS()
    FIELDS(skeleton)
}

namespace {

/// Adds two triangles between the last two pairs of corners.
void CloseQuad(SpriteMesh& mesh)
{
    const auto end = uint16_t(mesh.vertices.size());
    // With 8 corners, the indices are 4 5 6 and 6 5 7, so both triangles turn the same way.
    for (int corner : {4, 3, 2, 2, 3, 1})
        mesh.indices.push_back(uint16_t(end - corner));
}

/// Returns a point of the way between two bones, with its rotation. The way is a curve that leaves the first bone along
/// its y axis, and reaches the second one along that bone's y axis.
Affine Between(const Affine& from, const Affine& to, float share)
{
    const float length = std::hypot(to.tx - from.tx, to.ty - from.ty);
    const float s = share, t = 1 - share;
    // `start` and `end` add up to 1. The directions are scaled by the distance, so that bones in a
    // straight line get evenly spaced points between them.
    const float start = t * t * (1 + 2 * s), end = s * s * (1 + 2 * t), leaves = s * t * t * length;
    const float arrives = -s * s * t * length;
    return {from.a * t + to.a * s,
            from.b * t + to.b * s,
            from.c * t + to.c * s,
            from.d * t + to.d * s,
            from.tx * start + to.tx * end + from.c * leaves + to.c * arrives,
            from.ty * start + to.ty * end + from.d * leaves + to.d * arrives};
}

} // namespace

void SkeletonComponent::OnLateFrame()
{
    const Ref<SpriteMesh> mesh = Get<SpriteMesh>();
    if (!mesh || !mesh->sprite || !skeleton)
        return;
    mesh->vertices.clear();
    mesh->indices.clear();
    mesh->color = skeleton->color;
    const Affine toFigure = GetTransform().ToWorld().Inverse();
    std::vector<Affine> bones;
    for (const SkeletonPart& part : skeleton->parts) {
        bones.clear();
        // Bones that are gone or inactive are left out, and the picture stretches over the others.
        // If only one is left, the part becomes rigid.
        for (const Ref<Object>& bone : part.bones)
            if (bone && bone->IsActiveInTree())
                bones.push_back(toFigure * bone->transform.ToWorld());
        if (bones.size() == 1)
            AddRigid(*mesh, part, bones.front());
        else if (!bones.empty())
            AddBending(*mesh, part, bones);
    }
}

void SkeletonComponent::AddRigid(SpriteMesh& mesh, const SkeletonPart& part, const Affine& toBone) const
{
    const Vec2 picture = mesh.sprite->Bounds().Size();
    for (const Vec2 corner : {Vec2{0, 0}, Vec2{1, 0}, Vec2{0, 1}, Vec2{1, 1}}) {
        // For a sprite of 2 by 4 units, cut=[0.5 0.5 0.5 0.5] and pivot=[0.5 0], the corners reach
        // from (-0.5, 0) to (0.5, 2).
        const Vec2 place{(corner.x - part.pivot.x) * part.cut.width * picture.x,
                         (corner.y - part.pivot.y) * part.cut.height * picture.y};
        const Vec2 uv{part.cut.x + corner.x * part.cut.width, part.cut.y + corner.y * part.cut.height};
        mesh.vertices.push_back({toBone.Apply(place), uv, {}});
    }
    CloseQuad(mesh);
}

void SkeletonComponent::AddBending(SpriteMesh& mesh, const SkeletonPart& part, const std::vector<Affine>& bones) const
{
    constexpr int Steps = 4; ///< from one bone to the next
    const float half = part.cut.width * mesh.sprite->Bounds().width / 2;
    const int count = int(bones.size() - 1) * Steps;
    for (int step = 0; step <= count; ++step) {
        // Needs two bones or more. Three bones give 8 steps, and the last one belongs to bone 1
        // with a share of 1, because no bone follows bone 2.
        const size_t bone = std::min(size_t(step / Steps), bones.size() - 2);
        const Affine place = Between(bones[bone], bones[bone + 1], float(step) / Steps - float(bone));
        const float height = part.cut.y + part.cut.height * float(step) / float(count);
        mesh.vertices.push_back({place.Apply({-half, 0}), {part.cut.x, height}, {}});
        mesh.vertices.push_back({place.Apply({half, 0}), {part.cut.Right(), height}, {}});
        if (step > 0)
            CloseQuad(mesh);
    }
}

} // namespace engine
