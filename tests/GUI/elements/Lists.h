#pragma once
// For the tests of lists and trees: creates the images behind the rows, holds keys down, and lists
// the texts of rows.
#include "GUI/include/elements/RowItem.h"
#include "tests/GUI/Skins.h"

namespace GUI {

class Lists : public Skins {
protected:
    static constexpr const char* Brushes[] = {
        "SelectionBrushLeft", "SelectionBrushMiddle", "SelectionBrushRight", "ListBoxItemMouseOn",
        "NormalBrushLeft",    "NormalBrushMinddle",   "NormalBrushRight"};

    Lists() {
        Imageset& images = ImagesetManager::getSingleton().create(
            "component", renderer.createTexture(Size(8, 64)));
        float top = 0;  // the last image is 3 pixels wide, and the others 2
        for (const char* name : Brushes)
            images.defineImage(name, Rect(0, top, top < 6 ? 2 : 3, top + 1), {}), ++top;
    }

    void hold(uint32_t key) { system().injectKeyDown(key); }
    void letGo(uint32_t key) { system().injectKeyUp(key); }

    // The texts of rows. Selected rows begin with a star.
    template <class Item> static std::string texts(const std::vector<Item*>& rows) {
        std::string all;
        for (const Item* row : rows)
            all += (row->isSelected() ? "*" : "") + std::string(row->getText().c_str()) + " ";
        return all;
    }
};

}  // namespace GUI
