#pragma once

#include <vector>

#include "GUI/include/Colour.h"
#include "GUI/include/Window.h"

namespace GUI {

// A small text on a cell. Its type says in which corner it is drawn.
struct CellTextUnit {
    String text;
    int type;
    colour textColour;
};

// What the slots of items, heroes and skills have in common: a picture on a background, with texts.
// The images belong to their imagesets; naming one that there is not throws.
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

    // The window that the cell's object came from; for callers.
    const String& GetSourceBox() const { return d_sourceBox; }
    void SetSourceBox(const String& name) { d_sourceBox = name; }

    // A unit is asked for by number, and takes that number as its type once its whole text is set.
    // For a number that there is not, the answer is null and nothing changes.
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
    // The corner in which a type of text is drawn, and how far from its edges.
    struct TextPlace {
        bool right;
        bool bottom;
        Vector2 margin;
    };

    // A text unit for each of the places, all of one type at first.
    PictureCell(const String& type, const String& name, const std::vector<TextPlace>& textPlaces,
                int textType = 0, const colour& textColour = 0xFFFFFFFF);

    template <class T> bool change(T& member, const T& value) {
        if (member == value) return false;
        member = value;
        invalidate();
        return true;
    }
    // The press is the click, and all that comes of it: the window neither rises nor captures.
    void click(const String& event, const String& eventNamespace, MouseEventArgs& e);
    void setFixedSize(float side);
    // Takes out the object and what tells of it, but for the second text.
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
