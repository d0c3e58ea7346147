/*
 * Splits matrices into position, rotation and scale, and turns the colour effects of atlas figures
 * into pairs of a multiplier and an offset. The matrix rows are made perpendicular one after
 * another, their lengths become the scale, and the remaining directions give the angles. Numbers
 * that aren't finite may arise on the way and are replaced at the end. Since each effect ends up
 * as the same kind of pair, BlendColor can combine them along a chain of nodes.
 */
#include "game/stage/atlas/AtlasMaths.h"

#include "engine/base/Log.h"

#include <array>
#include <charconv>

namespace rvx::Animate {

using namespace engine;

namespace {

using Row = std::array<float, 4>;

float Dot(const Row& a, const Row& b) { return a[0] * b[0] + a[1] * b[1] + a[2] * b[2] + a[3] * b[3]; }

/// Scales the row to a length of 1. Returns its previous length.
float Normalize(Row& row)
{
    // A row of zeros has length 0, and the division then fills it with NaN. ComputeDecomposedMat
    // lets that spread through the later rows and replaces it at the end.
    const float length = std::sqrt(Dot(row, row));
    for (float& part : row)
        part /= length;
    return length;
}

void TakeAway(Row& row, const Row& direction)
{
    // The dot product is the share along `direction` only if that row has length 1, so it must
    // have gone through Normalize before.
    const float share = Dot(row, direction);
    for (size_t i = 0; i < row.size(); ++i)
        row[i] -= share * direction[i];
}

Vec3 ConvertToEulerAngles(const Row& x, const Row& y, const Row& z)
{
    const float turn = -std::asin(x[2]);
    if (std::isnan(std::acos(turn)))
        return {std::atan2(y[0], y[1]), turn, 0};
    // A row x of (0, 1, 0) gives z = atan2(1, 0), a quarter turn.
    return {std::atan2(y[2], z[2]), turn, std::atan2(x[1], x[0])};
}

void ValidateVector(Vec3& point, const char* kind, const std::string& name, float fallback)
{
    for (float Vec3::* part : {&Vec3::x, &Vec3::y, &Vec3::z})
        if (!std::isfinite(point.*part)) {
            // Logs once for each bad part. Parts that were replaced earlier in the loop already
            // show their fallback here.
            LogError("Invalid {} detected: ({}, {}, {}) name: {}", kind, point.x, point.y, point.z, name);
            point.*part = fallback;
        }
}

} // namespace

decomposedMat ComputeDecomposedMat(const Matrix3& matrix, const std::string& name)
{
    Row rows[3];
    for (size_t i = 0; i < 3; ++i)
        std::copy(std::begin(matrix.m[i]), std::end(matrix.m[i]), rows[i].begin());
    decomposedMat result;
    // The translation is in the fourth row, so vectors are rows that multiply the matrix from the
    // left.
    result.Position = {matrix.m[3][0], matrix.m[3][1], matrix.m[3][2]};
    result.Scaling.x = Normalize(rows[0]);
    // The order matters: row 0 keeps its direction, row 1 loses its share of row 0, and row 2
    // loses both. Skew is dropped this way.
    TakeAway(rows[1], rows[0]);
    result.Scaling.y = Normalize(rows[1]);
    TakeAway(rows[2], rows[0]);
    TakeAway(rows[2], rows[1]);
    result.Scaling.z = Normalize(rows[2]);
    result.Rotation = ConvertToEulerAngles(rows[0], rows[1], rows[2]);
    // `turn` refers to the result, so a change here changes Rotation.z. NaN fails the comparison
    // and is left to ValidateVector.
    if (float& turn = result.Rotation.z; turn > Pi / 2) {
        if (!name.empty()) // a message without a name wouldn't help
            LogInfo("Rotation Z > 90:  -- {} -- {}", name, turn / DegreesToRadians);
        turn = Pi - turn;
        result.Scaling.x = -result.Scaling.x;
    }
    ValidateVector(result.Position, "position", name, 0);
    // The fallback is 1 because a scale of 0 would make the node vanish.
    ValidateVector(result.Scaling, "scale", name, 1);
    ValidateVector(result.Rotation, "rotation", name, 0);
    return result;
}

ColorTransformPair BlendColor(const ColorTransformPair& child, const ColorTransformPair& parent)
{
    // The parent also scales what the child added: a child offset of 0.4 under a multiplier of 0.5
    // and an offset of 0.1 gives 0.3.
    const Color inner = parent.multiplier * child.offset, &outer = parent.offset;
    return {parent.multiplier * child.multiplier,
            {inner.r + outer.r, inner.g + outer.g, inner.b + outer.b, inner.a + outer.a}};
}

ColorTransformPair AlphaToAdvanced(float alpha) { return {{1, 1, 1, alpha}, {0, 0, 0, 0}}; }

Result<ColorTransformPair> TintToAdvanced(std::string_view color, float strength)
{
    float parts[3];
    for (size_t i = 0; i < 3; ++i) {
        // The start is limited to the size because substr throws beyond it. A text that is too
        // short yields fewer than two digits and fails below.
        const std::string_view digits = color.substr(std::min(color.size(), 1 + 2 * i), 2);
        int value = 0;
        const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
        // from_chars accepts a minus sign and stops quietly at a wrong character, hence the checks
        // of the sign and the end.
        if (digits.size() != 2 || error != std::errc() || end != digits.data() + 2 || value < 0)
            return Error{"\"" + std::string(color) + "\" is no colour"};
        parts[i] = float(value) * strength / 255;
    }
    // "#ff8000" at a strength of 0.5 keeps half of the picture and adds about (0.5, 0.25, 0).
    const float rest = 1 - strength;
    return ColorTransformPair{{rest, rest, rest, 1}, {parts[0], parts[1], parts[2], 0}};
}

ColorTransformPair BrightnessToAdvanced(float brightness)
{
    // 0.4 gives a multiplier of 0.6 and an offset of 0.4, towards white. -0.4 gives the same
    // multiplier without an offset, towards black.
    const float rest = 1 - std::abs(brightness), light = std::max(brightness, 0.0f);
    return {{rest, rest, rest, 1}, {light, light, light, 0}};
}

} // namespace rvx::Animate
