#pragma once

#include "GUI/include/MemberProperty.h"

namespace GUI {

// Writes an area with six decimals, such as "l:0.000000 t:0.000000 r:10.500000 b:0.000000".
struct SixDecimalRect {
    static Rect read(const String& text) { return PropertyHelper::stringToRect(text); }
    static String write(const Rect& area) {
        const float edges[] = {area.d_left, area.d_top, area.d_right, area.d_bottom};
        return PropertyHelper::writeNumbers("l:%f t:%f r:%f b:%f", edges);
    }
};

}  // namespace GUI
