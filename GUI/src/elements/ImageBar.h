#pragma once

#include "GUI/include/ColourRect.h"
#include "GUI/include/Rect.h"

namespace GUI {

class GeometryBuffer;

// A bar that consists of three images of an imageset. The left and the right one keep their width,
// and the middle one is stretched. If one of them is missing, nothing is drawn.
struct BarImages {
    const char* imageset;
    const char* left;
    const char* middle;
    const char* right;
};
void drawBar(GeometryBuffer& buffer, const BarImages& images, const Rect& place, const Rect* clip,
             const ColourRect& colours);
void requireBar(const BarImages& images);  // throws if an image is missing

// The backgrounds of rows: SelectionBrush for selected rows, NormalBrush for the other rows of a
// table.
constexpr BarImages SelectionBrush{"component", "SelectionBrushLeft", "SelectionBrushMiddle",
                                   "SelectionBrushRight"};
constexpr BarImages NormalBrush{"component", "NormalBrushLeft", "NormalBrushMinddle",
                                "NormalBrushRight"};

}  // namespace GUI
