/*
 * Computes world matrices, depths and rectangles only when they are read. Setters store local
 * values and call Touch, which marks the whole subtree; Update then brings the parent up to date
 * before the transform itself. Without a shape, the position is what was set; with one, x and y
 * are derived from the anchors and the parent's rectangle. Reading an element's place or size
 * therefore resolves outdated layouts first, and a changed size is reported to the parent.
 */
#include "engine/object/Transform.h"

#include "engine/object/Object.h"

namespace engine {

namespace {

/// Rotations about x and y only make the object look lower or narrower; half a turn mirrors it.
Affine LocalMatrix(Vec3 position, Vec3 rotation, Vec3 scale)
{
    float angle = rotation.z * DegreesToRadians;
    float cosine = rotation.z == 0 ? 1 : std::cos(angle), sine = rotation.z == 0 ? 0 : std::sin(angle);
    // A turn of 60 degrees about y halves the width, since its cosine is 0.5.
    float x = scale.x * (rotation.y == 0 ? 1 : std::cos(rotation.y * DegreesToRadians));
    float y = scale.y * (rotation.x == 0 ? 1 : std::cos(rotation.x * DegreesToRadians));
    return {cosine * x, sine * x, -sine * y, cosine * y, position.x, position.y};
}

} // namespace

// Children of a root object count as having no parent, so their local values are also their world
// values.
const Transform* Transform::Parent() const
{
    Object* parent = object.parent;
    return parent && !parent->isRoot ? &parent->transform : nullptr;
}

void Transform::Touch()
{
    // This holds because Update cleans the parents before a child. It also means that several
    // changes between two reads raise the version only once.
    if (dirty)
        return; // everything below is dirty too
    dirty = true;
    ++version;
    if (shape)
        ++shapeChanges;
    for (Object* child : object.children)
        child->transform.Touch();
}

void Transform::ContentChanged(Change change) const
{
    if (contentChanged)
        contentChanged(object, change);
}

void Transform::TellParent(Change change) const
{
    if (object.parent)
        object.parent->transform.ContentChanged(change);
}

// The parent must be up to date, because its rectangle is read here.
void Transform::UpdateRect() const
{
    const Transform* parent = Parent();
    Rect room = parent ? parent->rect : Rect{};
    // In a parent 400 wide, anchors at 0 and 1 with a sizeDelta of -20 give a width of 380. With a
    // pivot of 0.5, rect.x is then -190.
    Vec2 low = shape->anchorMin * room.Size(), high = shape->anchorMax * room.Size();
    Vec2 size = high - low + shape->sizeDelta;
    // The parent's rectangle is relative to its pivot, which is the origin of its local space, so
    // its corner has to be added.
    Vec2 reference = Vec2{room.x, room.y} + low + (high - low) * shape->pivot;
    Vec2 place = reference + shape->anchoredPosition;
    // For elements, x and y are only a cached result, which a const read may renew; z stays as it
    // was set.
    const_cast<Transform*>(this)->position = {place, position.z};
    rect = {-shape->pivot.x * size.x, -shape->pivot.y * size.y, size.x, size.y};
}

void Transform::Update() const
{
    if (!dirty)
        return;
    const Transform* parent = Parent();
    if (parent)
        parent->Update();
    // Must come before LocalMatrix, which uses the position written here.
    if (shape)
        UpdateRect();
    Affine local = LocalMatrix(position, rotation, scale);
    world = parent ? parent->world * local : local;
    // Depths are simply added; the parent's scale and rotation don't affect them.
    depth = parent ? parent->depth + position.z : position.z;
    dirty = false;
}

static void ResolveLayout()
{
    if (Transform::resolveLayout)
        Transform::resolveLayout();
}

Vec3 Transform::LocalPosition() const
{
    if (shape) {
        ResolveLayout();
        Update();
    }
    return position;
}

void Transform::SetLocalPosition(Vec3 value)
{
    // The next Update computes x and y from the anchors again, so the move has to go into
    // anchoredPosition. Going from x 10 to 25 turns an anchored x of 5 into 20.
    if (shape) {
        Vec3 now = LocalPosition();
        shape->anchoredPosition += value.XY() - now.XY();
    }
    position = value;
    Touch();
}

void Transform::SetLocalRotation(Vec3 value)
{
    rotation = value;
    Touch();
}

void Transform::SetLocalScale(Vec3 value)
{
    scale = value;
    Touch();
}

const Affine& Transform::ToWorld() const
{
    // Comes before Update, because new layouts may mark transforms as dirty.
    if (shape)
        ResolveLayout();
    Update();
    return world;
}

float Transform::Depth() const
{
    Update();
    return depth;
}

Vec3 Transform::Position() const
{
    const Affine& matrix = ToWorld();
    // ToWorld has just updated the depth as well.
    return {matrix.tx, matrix.ty, depth};
}

void Transform::SetPosition(Vec3 value)
{
    const Transform* parent = Parent();
    if (!parent)
        return SetLocalPosition(value);
    SetLocalPosition({parent->ToWorld().Inverse().Apply(value.XY()), value.z - parent->Depth()});
}

Vec3 Transform::Rotation() const
{
    // Adds the angles axis by axis and ignores mirroring by negative scales.
    Vec3 sum = rotation;
    for (const Transform* parent = Parent(); parent; parent = parent->Parent())
        sum += parent->rotation;
    return sum;
}

// The difference in brackets is the sum of the parents. With parents at 45 degrees, setting 90
// stores 45.
void Transform::SetRotation(Vec3 value) { SetLocalRotation(value - (Rotation() - rotation)); }

// Multiplies axis by axis without regard to rotations: a parent scaled by 2 in x doubles x here
// even if the child is turned by 90 degrees.
Vec3 Transform::WorldScale() const
{
    Vec3 product = scale;
    for (const Transform* parent = Parent(); parent; parent = parent->Parent())
        product = product * parent->scale;
    return product;
}

Vec3 Transform::PointToWorld(Vec3 local) const { return {ToWorld().Apply(local.XY()), Depth() + local.z}; }

Vec3 Transform::PointToLocal(Vec3 point) const { return {ToWorld().Inverse().Apply(point.XY()), point.z - Depth()}; }

void Transform::MakeRect()
{
    if (shape)
        return;
    shape = std::make_unique<RectShape>();
    shape->anchoredPosition = position.XY();
    // Otherwise Touch would return at once on a dirty transform, and shapeChanges would miss the
    // new element.
    dirty = false;
    Touch();
    TellParent(Change::Size);
}

void Transform::SetShape(const RectShape& value)
{
    MakeRect();
    // Compared before the shape is overwritten. A new pivot or anchoredPosition only moves the
    // element, so the parent isn't told.
    bool resized = value.sizeDelta != shape->sizeDelta || value.anchorMin != shape->anchorMin ||
                   value.anchorMax != shape->anchorMax;
    *shape = value;
    Touch();
    if (resized)
        TellParent(Change::Size);
}

Rect Transform::LocalRect() const
{
    if (!shape)
        return {};
    ResolveLayout();
    Update();
    return rect;
}

void Transform::SetSize(Vec2 size)
{
    MakeRect();
    // The anchors' share of the size stays the same, so sizeDelta grows by the full difference:
    // from 380 to 300, a sizeDelta of -20 becomes -100.
    Vec2 growth = size - Size();
    // Setting the same size again marks nothing as dirty and doesn't notify the parent.
    if (growth == Vec2{})
        return;
    shape->sizeDelta += growth;
    Touch();
    TellParent(Change::Size);
}

} // namespace engine
