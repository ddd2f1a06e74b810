/*
 * Builds column-major matrices and caches the product of the two stacks' top matrices. Both stacks
 * share one counter, which load() and pop() raise; the other modifying calls go through load().
 * currentTransform() multiplies again only when the counter differs from the version in its cache.
 */
#include "platform/Matrix.h"

#include <cmath>

namespace platform {

namespace {

using Vector = std::array<float, 3>;

// Starts above the version 0 of a new Transform, so the first currentTransform() computes the
// product.
uint64_t changes = 1;

float dot(const Vector& a, const Vector& b) {
    return a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
}

Vector cross(const Vector& a, const Vector& b) {
    return {a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0]};
}

// A vector of length 0 stays as it is.
Vector normalized(const Vector& v) {
    const float length = std::sqrt(dot(v, v));
    return length > 0 ? Vector{v[0] / length, v[1] / length, v[2] / length} : v;
}

}  // namespace

Matrix Matrix::translation(float x, float y, float z) {
    return {{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, x, y, z, 1}};
}

// Turns counterclockwise when seen from the tip of the axis: 90 degrees about z gives s = 1 and c
// = 0, so the first column is (0, 1, 0) and x becomes y.
Matrix Matrix::rotation(float degrees, float x, float y, float z) {
    const float angle = degrees * 0.017453292519943295f;
    const float s = std::sin(angle);
    const float c = std::cos(angle);
    const Vector a = normalized({x, y, z});
    const Vector t{a[0] * (1 - c), a[1] * (1 - c), a[2] * (1 - c)};
    return {{a[0] * t[0] + c, a[1] * t[0] + a[2] * s, a[2] * t[0] - a[1] * s, 0,  //
             a[0] * t[1] - a[2] * s, a[1] * t[1] + c, a[2] * t[1] + a[0] * s, 0,  //
             a[0] * t[2] + a[1] * s, a[1] * t[2] - a[0] * s, a[2] * t[2] + c, 0,  //
             0, 0, 0, 1}};
}

Matrix Matrix::scaling(float x, float y, float z) {
    return {{x, 0, 0, 0, 0, y, 0, 0, 0, 0, z, 0, 0, 0, 0, 1}};
}

Matrix Matrix::perspective(float fieldOfView, float aspect, float near, float far) {
    // The factor also halves the angle, so `fieldOfView` is the full vertical angle: 90 degrees
    // give tan(45) and f = 1. `aspect` is width by height.
    const float f = 1 / std::tan(fieldOfView * 0.008726646259971648f);
    const float depth = near - far;
    return {{f / aspect, 0, 0, 0, 0, f, 0, 0,  //
             0, 0, (far + near) / depth, -1, 0, 0, 2 * far * near / depth, 0}};
}

// Maps the edges to -1 and 1: with left 0 and right 800, x = 800 gives 2 - 1 = 1.
Matrix Matrix::orthographic(float left, float right, float bottom, float top) {
    const float width = right - left;
    const float height = top - bottom;
    return {{2 / width, 0, 0, 0, 0, 2 / height, 0, 0, 0, 0, -1, 0,  //
             -(right + left) / width, -(top + bottom) / height, 0, 1}};
}

// `up` must not be parallel to the line of sight, or `side` has length 0 and the matrix collapses.
Matrix Matrix::lookAt(const Vector& eye, const Vector& center, const Vector& up) {
    const Vector forward = normalized({center[0] - eye[0], center[1] - eye[1], center[2] - eye[2]});
    const Vector side = normalized(cross(forward, up));
    // Needs no normalizing, being the product of two perpendicular unit vectors.
    const Vector above = cross(side, forward);
    return {{side[0], above[0], -forward[0], 0,  //
             side[1], above[1], -forward[1], 0,  //
             side[2], above[2], -forward[2], 0,  //
             -dot(side, eye), -dot(above, eye), dot(forward, eye), 1}};
}

Matrix operator*(const Matrix& left, const Matrix& right) {
    Matrix product;
    for (int column = 0; column < 16; column += 4) {
        for (int row = 0; row < 4; ++row) {
            float sum = 0;
            for (int i = 0; i < 4; ++i) sum += left.m[i * 4 + row] * right.m[column + i];
            product.m[column + row] = sum;
        }
    }
    return product;
}

void MatrixStack::push() {
    // The top keeps its value, so the counter need not change.
    stack_.push_back(top());
}

void MatrixStack::pop() {
    // Keeps the last matrix, since top() and load() need one.
    if (stack_.size() == 1) return;
    stack_.pop_back();
    ++changes;
}

void MatrixStack::load(const Matrix& matrix) {
    stack_.back() = matrix;
    ++changes;
}

MatrixStack& projection() {
    static MatrixStack stack;
    return stack;
}

MatrixStack& modelView() {
    static MatrixStack stack;
    return stack;
}

const Transform& currentTransform() {
    // Callers get a reference to this one object, which a later call may overwrite. Copy the
    // version to compare it later.
    static Transform transform;
    if (transform.version != changes) {
        transform = {projection().top() * modelView().top(), changes};
    }
    return transform;
}

}  // namespace platform
