#include "GUI/include/elements/IrregularButton.h"

#include "GUI/include/ImagesetManager.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/src/elements/ClickSound.h"

namespace GUI {

namespace {

using Button = IrregularButton;

// clang-format off
MemberProperty<&Button::GetImageSetName, &Button::SetImageSetName> imageSetName("ImageSetName", "CartoonBtn");
MemberProperty<&Button::GetImageName, &Button::SetImageName> imageName("ImageName");
// clang-format on

}  // namespace

IrregularButton::IrregularButton(const String& type, const String& name)
    : AreaMap(type, name, EventAreaClicked) {
    addProperties({&imageSetName, &imageName});
}

void IrregularButton::SetAreaInf(int width, int height, const AreaInf& areas) {
    AreaMap::SetAreaInf(width, height, areas);
    for (const auto& [pixel, area] : areas)
        if (area > 0) d_areaEnabled[area] = true;
    UpdataState();
}

bool IrregularButton::isAreaEnable(int areaID) const {
    const auto area = d_areaEnabled.find(areaID);
    return area != d_areaEnabled.end() && area->second;
}

void IrregularButton::SetAreaEnableState(int areaID, bool setting) {
    d_areaEnabled[areaID] = setting;
    UpdataState();
}

void IrregularButton::SetImageSetName(const String& name) {
    d_imagesetName = name;
    UpdataState();
}

void IrregularButton::SetImageName(const String& prefix) {
    d_imageName = prefix;
    UpdataState();
}

// Finds the image for the state of each area. Areas without an image are left out.
void IrregularButton::UpdataState() {
    invalidate();
    d_images.clear();
    const ImagesetManager& imagesets = ImagesetManager::getSingleton();
    if (d_imageName.empty() || !imagesets.isDefined(d_imagesetName)) return;
    for (const auto& [area, enabled] : d_areaEnabled) {
        const char* const state = !enabled              ? "Disable"
                                  : area != d_hoverArea ? "Normal"
                                  : d_pressed           ? "Pushed"
                                                        : "Hover";
        const String name = d_imageName + "Area" + std::to_string(area) + state;
        if (const Image* const image = imagesets.get(d_imagesetName).findImage(name))
            d_images.push_back(image);
    }
}

void IrregularButton::show(int hoverArea, bool pressed) {
    if (hoverArea == d_hoverArea && pressed == d_pressed) return;
    d_hoverArea = hoverArea;
    d_pressed = pressed;
    UpdataState();
}

void IrregularButton::onMouseEnters(MouseEventArgs& e) {
    Window::onMouseEnters(e);
    show(0, false);
    ++e.handled;
}

void IrregularButton::onMouseLeaves(MouseEventArgs& e) {
    Window::onMouseLeaves(e);
    show(0, false);
    ++e.handled;
}

void IrregularButton::onCaptureLost(WindowEventArgs& e) {
    Window::onCaptureLost(e);
    show(0, false);
    ++e.handled;
}

void IrregularButton::onMouseMove(MouseEventArgs& e) {
    Window::onMouseMove(e);
    const int area = GetAreaIDByScreenPos(e.position);
    if (area != d_hoverArea) show(area, false);
}

void IrregularButton::onMouseButtonDown(MouseEventArgs& e) {
    Window::onMouseButtonDown(e);
    const int area = GetAreaIDByScreenPos(e.position);
    if (e.button != LeftButton || !isAreaEnable(area)) return;
    d_clickedArea = area;
    show(area, true);
    System::getSingleton().PlayUISound(DefaultClickSound);
    fireAreaClicked(area, EventNamespace, e);
}

void IrregularButton::onMouseButtonUp(MouseEventArgs& e) {
    Window::onMouseButtonUp(e);
    if (e.button == LeftButton) show(d_hoverArea, false);
}

}  // namespace GUI
