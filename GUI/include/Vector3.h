/*
 * Holds three floats, with addition, scaling by one factor and comparison, each done per
 * component.
 */
#pragma once

namespace GUI {

struct Vector3 {
    float d_x = 0;
    float d_y = 0;
    float d_z = 0;

    Vector3() = default;
    Vector3(float x, float y, float z) : d_x(x), d_y(y), d_z(z) {}

    Vector3 operator+(const Vector3& v) const { return {d_x + v.d_x, d_y + v.d_y, d_z + v.d_z}; }
    Vector3 operator*(float factor) const { return {d_x * factor, d_y * factor, d_z * factor}; }
    // Exact, without a tolerance, so values that rounding has moved apart count as different.
    bool operator==(const Vector3& v) const { return d_x == v.d_x && d_y == v.d_y && d_z == v.d_z; }
    bool operator!=(const Vector3& v) const { return !(*this == v); }
};

}  // namespace GUI
