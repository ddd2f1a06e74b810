#pragma once

#include "GUI/include/ColourRect.h"
#include "GUI/include/Rect.h"

namespace GUI {

class GeometryBuffer;

// A bar of three images of an imageset: the caps keep their width, the middle is stretched. Nothing
// without one of them.
struct BarImages {
    const char* imageset;
    const char* left;
    const char* middle;
    const char* right;
};
void drawBar(GeometryBuffer& buffer, const BarImages& images, const Rect& place, const Rect* clip,
             const ColourRect& colours);
void requireBar(const BarImages& images);  // throws without one of them

// Behind selected rows, and behind the others of a table.
constexpr BarImages SelectionBrush{"component", "SelectionBrushLeft", "SelectionBrushMiddle",
                                   "SelectionBrushRight"};
constexpr BarImages NormalBrush{"component", "NormalBrushLeft", "NormalBrushMinddle",
                                "NormalBrushRight"};

}  // namespace GUI
