#pragma once

namespace Vendrake {

// Blend factors. The drawn colour and the colour on the screen are each multiplied by a factor, and
// then added.
enum VKALPHABLEND_TYPE : int {
    ALPHABLEND_ZERO = 1,
    ALPHABLEND_ONE = 2,
    ALPHABLEND_SRCCOLOR = 3,
    ALPHABLEND_INVSRCCOLOR = 4,
    ALPHABLEND_SRCALPHA = 5,
    ALPHABLEND_INVSRCALPHA = 6,
    ALPHABLEND_DESTALPHA = 7,
    ALPHABLEND_INVDESTALPHA = 8,
    ALPHABLEND_DESTCOLOR = 9,
    ALPHABLEND_INVDESTCOLOR = 10
};

// How the colour of a particle is combined with its picture. Same order as platform::ColorOp.
enum VKTEXCOLORBLEND_TYPE : int {
    VKTOP_MODULATE,
    VKTOP_SELECTARG1,  // only the picture's colour
    VKTOP_SELECTARG2,  // only the particle's colour
    VKTOP_ADD,
    VKTOP_SUBTRACT,
    VKTOP_ADDSMOOTH,
    VKTOP_ADDSIGNED,
    VKTOP_MODULATE2
};

// The blend factors of particles. Drawing pictures changes the factors in GL, so each setter here
// sets both again.
class StateManager {
public:
    void SetAlphaBlendSrcType(VKALPHABLEND_TYPE type) { set(type, destination_); }
    void SetAlphaBlendDstType(VKALPHABLEND_TYPE type) { set(source_, type); }
    VKALPHABLEND_TYPE GetAlphaBlendSrcType() const { return source_; }
    VKALPHABLEND_TYPE GetAlphaBlendDstType() const { return destination_; }
    void set(VKALPHABLEND_TYPE source, VKALPHABLEND_TYPE destination);

private:
    VKALPHABLEND_TYPE source_ = ALPHABLEND_SRCALPHA;
    VKALPHABLEND_TYPE destination_ = ALPHABLEND_INVSRCALPHA;
};

}  // namespace Vendrake
