#pragma once

#include <vector>

#include "GUI/include/Colour.h"
#include "GUI/include/Window.h"

namespace GUI {

// A small text on a cell. Its type determines the corner in which it is drawn.
struct CellTextUnit {
    String text;
    int type;
    colour textColour;
};

// Base class of the cells for items, skills and the like. A cell shows a picture on a background,
// and may have texts. It does not own its images. The functions that take the name of an image
// throw if it does not exist.
class PictureCell : public Window {
public:
    const Image* GetImage() const { return d_image; }
    void SetImage(const Image* image) { change(d_image, image); }
    void SetImage(const String& imageset, const String& image);
    const Image* GetBackGroundImage() const { return d_backgroundImage; }
    void SetBackGroundImage(const Image* image) { change(d_backgroundImage, image); }
    void SetBackGroundImage(const String& imageset, const String& image);
    bool isBackGroundEnabled() const { return d_backgroundEnabled; }
    void SetBackGroundEnable(bool setting) { change(d_backgroundEnabled, setting); }

    bool isMouseOnThisCell() const { return d_mouseOn; }
    void setMouseOnThisCell(bool setting) { change(d_mouseOn, setting); }
    bool isAshy() const { return d_ashy; }  // greyed out
    void SetAshy(bool setting) { change(d_ashy, setting); }
    bool isSelected() const { return d_selected; }
    virtual void SetSelected(bool setting) { change(d_selected, setting); }
    void setSelectsOnPress(bool setting) { d_selectsOnPress = setting; }

    // The name of the window from which the object in this cell came. The cell only stores it.
    const String& GetSourceBox() const { return d_sourceBox; }
    void SetSourceBox(const String& name) { d_sourceBox = name; }

    // Text units are numbered from 0. SetTextUnit() also uses the number as the unit's type. If
    // there is no unit with the given number, the setters do nothing, and GetTextUnit() returns
    // null.
    const std::vector<CellTextUnit>& GetTextUnits() const { return d_textUnits; }
    const CellTextUnit* GetTextUnit(int number) const;
    void SetTextUnit(const String& text, int number, const colour& textColour);
    void SetTextUnitText(const String& text, int number);
    void SetTextUnitColor(const colour& textColour, int number);
    Vector2 GetTextUnitDrawPos(const Rect& area, const CellTextUnit& unit) const;
    Vector2 GetTextUnitDrawPos(const Rect& area, int number) const {
        const CellTextUnit* const unit = GetTextUnit(number);
        return unit ? GetTextUnitDrawPos(area, *unit) : Vector2();
    }

    void onMouseEnters(MouseEventArgs& e) override;
    void onMouseLeaves(MouseEventArgs& e) override;

protected:
    // A corner of the cell, and the distances of the text from the two edges that meet there.
    struct TextPlace {
        bool right;
        bool bottom;
        Vector2 margin;
    };

    // Creates one text unit for each place. At first, all have the same type and colour.
    PictureCell(const String& type, const String& name, const std::vector<TextPlace>& textPlaces,
                int textType = 0, const colour& textColour = 0xFFFFFFFF);

    template <class T> bool change(T& member, const T& value) {
        if (member == value) return false;
        member = value;
        invalidate();
        return true;
    }
    // Handles a press as a click. A cell that calls this instead of Window::onMouseButtonDown()
    // neither moves to the front nor captures the pointer.
    void click(const String& event, const String& eventNamespace, MouseEventArgs& e);
    void setFixedSize(float side);
    // Removes the object with its picture and texts, except for text unit 1.
    void removeObject();

    static const std::vector<TextPlace> NoTextPlaces;
    static const std::vector<TextPlace> ThreeTextPlaces;

    bool d_selectsOnPress = false;

private:
    CellTextUnit* findTextUnit(int number);

    const Image* d_image = nullptr;
    const Image* d_backgroundImage = nullptr;
    bool d_backgroundEnabled = true;
    bool d_mouseOn = false;
    bool d_ashy = false;
    bool d_selected = false;
    String d_sourceBox;
    const std::vector<TextPlace>& d_textPlaces;
    std::vector<CellTextUnit> d_textUnits;
};

}  // namespace GUI
