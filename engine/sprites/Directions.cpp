/*
 * Converts between screen vectors, names and the eight directions, whose values serve as indices
 * into the tables here.
 */
#include "engine/sprites/Directions.h"

namespace Vendrake {

VKDIRECTION DirectionOf(const FPOINT& vector) {
    // Each direction covers an eighth of the circle. The limits are the squares of the cosines of
    // 22.5 and 67.5 degrees.
    const float across = vector.x * vector.x / (vector.x * vector.x + vector.y * vector.y);
    const bool isRight = vector.x > 0, isDown = vector.y > 0;
    if (across > 0.8535534f) return isRight ? DIR_RIGHT : DIR_LEFT;
    // A zero vector makes `across` NaN, which fails every comparison; the negated test therefore
    // catches it and gives DIR_UP.
    if (!(across > 0.1464466f)) return isDown ? DIR_DOWN : DIR_UP;
    if (isDown) return isRight ? DIR_DOWN_RIGHT : DIR_DOWN_LEFT;
    return isRight ? DIR_UP_RIGHT : DIR_UP_LEFT;
}

FPOINT VectorOf(VKDIRECTION direction) {
    // Diagonals are not unit vectors: their length is about 1.41.
    constexpr FPOINT Vectors[] = {{0, -1}, {1, -1}, {1, 0},  {1, 1},
                                  {0, 1},  {-1, 1}, {-1, 0}, {-1, -1}};
    return direction >= DIR_UP && direction <= DIR_UP_LEFT ? Vectors[direction] : FPOINT{};
}

VKDIRECTION GetDirFromString(std::wstring_view name) {
    constexpr std::wstring_view Names[] = {L"top",    L"top right", L"right", L"btm right",
                                           L"bottom", L"btm left",  L"left",  L"top left"};
    // Stopping before the last name keeps the index inside the table and makes DIR_UP_LEFT the
    // fallback.
    int direction = DIR_UP;
    while (direction < DIR_UP_LEFT && Names[direction] != name) ++direction;
    return VKDIRECTION(direction);
}

}  // namespace Vendrake
