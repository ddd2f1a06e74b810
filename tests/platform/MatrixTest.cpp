/*
 * Checks matrices by what they do to points, not by their elements. apply multiplies a point by a
 * matrix as GL would, and expectAt compares the result with the expected point within 0.0001. The
 * last test works on the projection and model view stacks, which other tests share, so it resets
 * them at its start and the projection again at its end.
 */
#include "platform/Matrix.h"

#include <gmock/gmock.h>

namespace platform {
namespace {

using testing::FloatNear;
using testing::Pointwise;

using Point = std::array<float, 3>;

// Applies the matrix to a point, including the division by w that GL does.
Point apply(const Matrix& matrix, const Point& point) {
    // Elements are stored column by column: row r of column c is m[c * 4 + r]. The point counts as
    // having w = 1, so the last column, m[12] to m[15], is added as it is.
    std::array<float, 4> sum{};
    for (int row = 0; row < 4; ++row) {
        for (int i = 0; i < 3; ++i) sum[row] += matrix.m[i * 4 + row] * point[i];
        sum[row] += matrix.m[12 + row];
    }
    // w is 1 for moves, turns and scalings, but not for a perspective. A point in the plane of the
    // eye would divide by zero.
    return {sum[0] / sum[3], sum[1] / sum[3], sum[2] / sum[3]};
}

void expectAt(const Matrix& matrix, const Point& from, const Point& to) {
    EXPECT_THAT(apply(matrix, from), Pointwise(FloatNear(1e-4f), to));
}

TEST(Matrix, MovesPoints) {
    expectAt(Matrix::translation(1, 2, 3), {1, 1, 1}, {2, 3, 4});
    expectAt(Matrix::scaling(2, 3, 4), {1, 1, 1}, {2, 3, 4});
    // Angles are in degrees. The axis has a length of 5 here, so it has to be normalized or the
    // point would be distorted.
    expectAt(Matrix::rotation(90, 0, 0, 5), {1, 0, 0}, {0, 1, 0});
    expectAt(Matrix::rotation(90, 0, 1, 0), {0, 0, 1}, {1, 0, 0});
    // A third of a turn around the diagonal moves x to y, y to z and z to x, so (1, 2, 3) becomes
    // (3, 1, 2).
    expectAt(Matrix::rotation(120, 1, 1, 1), {1, 2, 3}, {3, 1, 2});
    // The bottom is 960 and the top 0, so y grows downwards and (640, 960) is the lower right
    // corner, (1, -1).
    expectAt(Matrix::orthographic(0, 640, 960, 0), {640, 960, 0}, {1, -1, 0});
    // The matrix on the right is applied first.
    expectAt(Matrix::translation(5, 0, 0) * Matrix::scaling(2, 2, 2), {1, 0, 0}, {7, 0, 0});
}

// This camera shows the rectangle from (0, 0) to (Width, Height) on the whole screen, with y
// growing downwards.
TEST(Matrix, CameraShowsTheScreenFromItsTopLeftCorner) {
    constexpr float Width = 640;
    constexpr float Height = 960;
    // 0.57735 is the tangent of 30 degrees, half the angle of view. At 480 / 0.57735 = 831.4 from
    // the plane, the height of 960 fills the screen exactly.
    constexpr float Distance = Height / 2 / 0.57735027f;
    // The eye is on the side of negative z and its up direction is -y. Together they turn y
    // downwards and keep x growing to the right; changing only one of them would mirror the
    // picture.
    const Matrix camera =
        Matrix::perspective(60, Width / Height, 0.1f, Distance * 2) *
        Matrix::lookAt({Width / 2, Height / 2, -Distance}, {Width / 2, Height / 2, 0}, {0, -1, 0});
    const Point topLeft = apply(camera, {0, 0, 0});
    const Point bottomRight = apply(camera, {Width, Height, 0});
    EXPECT_NEAR(topLeft[0], -1, 1e-4);
    EXPECT_NEAR(topLeft[1], 1, 1e-4);
    EXPECT_NEAR(bottomRight[0], 1, 1e-4);
    EXPECT_NEAR(bottomRight[1], -1, 1e-4);
    EXPECT_LT(apply(camera, {0, 0, -1})[2], topLeft[2]) << "what is nearer has less depth";
}

TEST(Matrix, StackBringsBackWhatWasPushed) {
    projection().loadIdentity();
    modelView().loadIdentity();
    projection().translate(1, 0, 0);
    modelView().push();
    modelView().scale(2, 2, 2);
    // The point is scaled first to (2, 2, 2) and then moved by the projection to (3, 2, 2).
    expectAt(currentTransform().matrix, {1, 1, 1}, {3, 2, 2});
    modelView().pop();
    expectAt(currentTransform().matrix, {1, 1, 1}, {2, 1, 1});
    // One pop more than there were pushes. The lowest matrix has to stay usable, here still as the
    // identity.
    modelView().pop();
    expectAt(modelView().top(), {1, 1, 1}, {1, 1, 1});
    projection().loadIdentity();
}

}  // namespace
}  // namespace platform
