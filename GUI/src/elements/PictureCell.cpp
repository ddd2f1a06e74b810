/*
 * Implements a cell that shows a picture with short texts at places near its edges. The list of
 * places given at construction fixes how many text units exist, and a unit's type is the index of
 * its place. The text setters go through one lookup that yields null for an unknown number, so
 * such calls have no effect. A drawing position is worked out on request from the place, the text
 * and the current font, and is not stored. The mouse handlers share one flag that pairs each entry
 * with one exit.
 */
#include "GUI/include/elements/PictureCell.h"

#include "GUI/include/Font.h"
#include "GUI/include/ImagesetManager.h"

namespace GUI {

const std::vector<PictureCell::TextPlace> PictureCell::NoTextPlaces;
const std::vector<PictureCell::TextPlace> PictureCell::ThreeTextPlaces{
    {false, false, {4, 4}}, {false, true, {4, 4}}, {true, true, {4, 4}}};

// Creates one empty unit per place. All units start with the same type, so they share one place
// until SetTextUnit() gives them their own.
PictureCell::PictureCell(const String& type, const String& name,
                         const std::vector<TextPlace>& textPlaces, int textType,
                         const colour& textColour)
    : Window(type, name),
      d_textPlaces(textPlaces),
      d_textUnits(textPlaces.size(), {String(), textType, textColour}) {}

void PictureCell::SetImage(const String& imageset, const String& image) {
    SetImage(&ImagesetManager::getSingleton().get(imageset).getImage(image));
}

void PictureCell::SetBackGroundImage(const String& imageset, const String& image) {
    SetBackGroundImage(&ImagesetManager::getSingleton().get(imageset).getImage(image));
}

// Selects before firing, so that subscribers find the cell in its new state.
void PictureCell::click(const String& event, const String& eventNamespace, MouseEventArgs& e) {
    CheckGuideEnd(e.button);
    if (d_selectsOnPress) SetSelected(true);
    fireEvent(event, e, eventNamespace);
    ++e.handled;
}

void PictureCell::setFixedSize(float side) {
    setMinSize({{0, side}, {0, side}});
    setMaxSize({{0, side}, {0, side}});
}

// Empties the picture and the texts of units 0 and 2. Unit 1 keeps its text.
void PictureCell::removeObject() {
    setUserData(nullptr);
    SetImage(nullptr);
    SetSourceBox({});
    SetTextUnitText({}, 0);
    SetTextUnitText({}, 2);
}

void PictureCell::onMouseEnters(MouseEventArgs& e) {
    if (d_mouseOn) return;
    Window::onMouseEnters(e);
    setMouseOnThisCell(true);
}

void PictureCell::onMouseLeaves(MouseEventArgs& e) {
    if (!d_mouseOn) return;
    Window::onMouseLeaves(e);
    setMouseOnThisCell(false);
}

// --- Texts

CellTextUnit* PictureCell::findTextUnit(int number) {
    const bool exists = number >= 0 && static_cast<size_t>(number) < d_textUnits.size();
    return exists ? &d_textUnits[number] : nullptr;
}

const CellTextUnit* PictureCell::GetTextUnit(int number) const {
    return const_cast<PictureCell*>(this)->findTextUnit(number);
}

void PictureCell::SetTextUnit(const String& text, int number, const colour& textColour) {
    // The number doubles as the place: unit 2 is put at place 2.
    if (CellTextUnit* const unit = findTextUnit(number)) change(unit->type, number);
    SetTextUnitText(text, number);
    SetTextUnitColor(textColour, number);
}

void PictureCell::SetTextUnitText(const String& text, int number) {
    if (CellTextUnit* const unit = findTextUnit(number)) change(unit->text, text);
}

void PictureCell::SetTextUnitColor(const colour& textColour, int number) {
    if (CellTextUnit* const unit = findTextUnit(number)) change(unit->textColour, textColour);
}

// The type must be a valid index into the places, as it is not checked. For a right-hand place
// with margin 4, an area ending at 50 and a text 12 wide, x is 50 - 12 - 4 = 34.
Vector2 PictureCell::GetTextUnitDrawPos(const Rect& area, const CellTextUnit& unit) const {
    const TextPlace& place = d_textPlaces[unit.type];
    Font* const font = getFont();
    const float width = font ? font->getTextExtent(unit.text) : 0;
    const float height = font ? font->getFontHeight() : 0;
    return {
        place.right ? area.d_right - width - place.margin.d_x : area.d_left + place.margin.d_x,
        place.bottom ? area.d_bottom - height - place.margin.d_y : area.d_top + place.margin.d_y};
}

}  // namespace GUI
