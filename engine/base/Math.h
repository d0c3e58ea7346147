/// Points, colours, rectangles and 2D transforms. In world units, y points up. There is no perspective: depth never
/// changes how large something looks.
#pragma once

#include <cmath>

namespace engine {

constexpr float Pi = 3.14159265358979f;
constexpr float DegreesToRadians = Pi / 180.0f;

struct Vec2 {
    float x = 0, y = 0;

    constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vec2 operator-() const { return {-x, -y}; }
    constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
    constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
    constexpr Vec2 operator/(float f) const { return {x / f, y / f}; }
    constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    constexpr bool operator==(const Vec2&) const = default;
    float Length() const { return std::sqrt(x * x + y * y); }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;

    constexpr Vec3() = default;
    constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}

    constexpr Vec2 XY() const { return {x, y}; }
    constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vec3 operator-() const { return {-x, -y, -z}; }
    constexpr Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
    constexpr Vec3 operator*(Vec3 o) const { return {x * o.x, y * o.y, z * o.z}; }
    constexpr Vec3& operator+=(Vec3 o) { return *this = *this + o; }
    constexpr Vec3& operator-=(Vec3 o) { return *this = *this - o; }
    constexpr bool operator==(const Vec3&) const = default;
};

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr bool operator==(const Color&) const = default;
};

/// A rectangle: its lower left corner and its size.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    constexpr float Right() const { return x + width; }
    constexpr float Top() const { return y + height; }
    constexpr Vec2 Center() const { return {x + width / 2, y + height / 2}; }
    constexpr Vec2 Size() const { return {width, height}; }
    /// Returns true if the point is inside. A point on an edge is outside.
    constexpr bool Contains(Vec2 p) const { return p.x > x && p.x < Right() && p.y > y && p.y < Top(); }
    constexpr bool operator==(const Rect&) const = default;
};

Rect Intersection(const Rect& a, const Rect& b);

constexpr float Lerp(float a, float b, float t) { return a + (b - a) * t; }
constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }
constexpr Vec3 Lerp(Vec3 a, Vec3 b, float t) { return a + (b - a) * t; }
constexpr Color Lerp(Color a, Color b, float t)
{
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}
constexpr float Clamp01(float v) { return v < 0 ? 0 : v > 1 ? 1 : v; }

/// A 2D affine map: x' = a*x + c*y + tx, y' = b*x + d*y + ty.
struct Affine {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    constexpr Vec2 Apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    constexpr Vec2 ApplyVector(Vec2 v) const { return {a * v.x + c * v.y, b * v.x + d * v.y}; }
    /// Returns a map that applies `inner` first, then this one.
    constexpr Affine operator*(const Affine& inner) const
    {
        Vec2 x = ApplyVector({inner.a, inner.b}), y = ApplyVector({inner.c, inner.d}), t = Apply({inner.tx, inner.ty});
        return {x.x, x.y, y.x, y.y, t.x, t.y};
    }
    constexpr float Determinant() const { return a * d - b * c; }
    /// Returns the inverse map. If there is none, because this map flattens everything to a line, returns one that
    /// moves all points to the origin.
    constexpr Affine Inverse() const
    {
        float det = Determinant();
        if (det == 0)
            return {0, 0, 0, 0, 0, 0};
        float f = 1 / det;
        Affine r{d * f, -b * f, -c * f, a * f, 0, 0};
        Vec2 t = r.ApplyVector({tx, ty});
        r.tx = -t.x;
        r.ty = -t.y;
        return r;
    }
};

/// Returns the smallest upright rectangle that contains the transformed one.
Rect Bounds(const Affine& toWorld, const Rect& rect);

} // namespace engine
