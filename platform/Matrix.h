// 4x4 matrices, and the two stacks whose top matrices are applied to vertices: projection and
// model-view. Angles are in degrees. GL thread only.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

namespace platform {

// Column by column, as GL takes it: m[12], m[13] and m[14] are the translation.
struct Matrix {
    std::array<float, 16> m{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    static Matrix translation(float x, float y, float z);
    // Rotates about the axis (x, y, z), whose length need not be 1.
    static Matrix rotation(float degrees, float x, float y, float z);
    static Matrix scaling(float x, float y, float z);
    static Matrix perspective(float fieldOfView, float aspect, float near, float far);
    static Matrix orthographic(float left, float right, float bottom, float top);
    static Matrix lookAt(const std::array<float, 3>& eye, const std::array<float, 3>& center,
                         const std::array<float, 3>& up);
};

// The right one is applied to a vertex first.
Matrix operator*(const Matrix& left, const Matrix& right);

class MatrixStack {
public:
    const Matrix& top() const { return stack_.back(); }
    // push() duplicates the top; pop() removes it, unless it is the only one.
    void push();
    void pop();

    void load(const Matrix& matrix);
    void loadIdentity() { load(Matrix{}); }
    void multiply(const Matrix& matrix) { load(top() * matrix); }
    void translate(float x, float y, float z) { multiply(Matrix::translation(x, y, z)); }
    void rotate(float degrees, float x, float y, float z) {
        multiply(Matrix::rotation(degrees, x, y, z));
    }
    void scale(float x, float y, float z) { multiply(Matrix::scaling(x, y, z)); }

private:
    std::vector<Matrix> stack_{1};
};

MatrixStack& projection();
MatrixStack& modelView();

// Projection times model-view, and a number that changes whenever this product may have changed.
struct Transform {
    Matrix matrix;
    uint64_t version = 0;
};
const Transform& currentTransform();

}  // namespace platform
