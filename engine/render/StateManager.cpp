/*
 * Keeps the two blend factors of particles and passes them to GL together, converted through a
 * table.
 */
#include "engine/render/StateManager.h"

#include <iterator>

#include "platform/GlState.h"

namespace Vendrake {
namespace {

// Converts a factor to that of GL. Unknown ones become GL_ONE.
GLenum factor(VKALPHABLEND_TYPE type) {
    // The place in this table is the enumerator's value, so both must keep the same order: 5 gives
    // GL_SRC_ALPHA.
    static constexpr GLenum Factors[] = {GL_ONE,
                                         GL_ZERO,
                                         GL_ONE,
                                         GL_SRC_COLOR,
                                         GL_ONE_MINUS_SRC_COLOR,
                                         GL_SRC_ALPHA,
                                         GL_ONE_MINUS_SRC_ALPHA,
                                         GL_DST_ALPHA,
                                         GL_ONE_MINUS_DST_ALPHA,
                                         GL_DST_COLOR,
                                         GL_ONE_MINUS_DST_COLOR};
    return type > 0 && size_t(type) < std::size(Factors) ? Factors[type] : GL_ONE;
}

}  // namespace

void StateManager::set(VKALPHABLEND_TYPE source, VKALPHABLEND_TYPE destination) {
    // Stored as given, so the getters return even an unknown value unchanged, although GL gets
    // GL_ONE for it.
    source_ = source;
    destination_ = destination;
    platform::gl::blendFunc(factor(source), factor(destination));
}

}  // namespace Vendrake
