#pragma once

#include <vector>

#include "GUI/include/elements/AreaMap.h"

namespace GUI {

// A window whose areas are buttons, such as the regions of a map. An area can have an image for
// each state. The image's name consists of a prefix, "Area", the area's number and the state.
class IrregularButton : public AreaMap {
public:
    static inline const String EventNamespace{"IrregularButton"};
    static inline const String WidgetTypeName{"GUI/IrregularButton"};
    // The event of an area has this name, followed by the area's number.
    static inline const String EventAreaClicked{"IrregularButtonClicked"};

    IrregularButton(const String& type, const String& name);

    void SetAreaInf(int width, int height, const AreaInf& areas);  // enables all areas
    bool isAreaEnable(int areaID) const;
    void SetAreaEnableState(int areaID, bool setting);
    int GetLastClickedArea() const { return d_clickedArea; }

    const String& GetImageSetName() const { return d_imagesetName; }
    void SetImageSetName(const String& name);
    const String& GetImageName() const { return d_imageName; }
    void SetImageName(const String& prefix);
    const std::vector<const Image*>& GetCurrentImages() const { return d_images; }

    void onMouseEnters(MouseEventArgs& e) override;
    void onMouseLeaves(MouseEventArgs& e) override;
    void onMouseMove(MouseEventArgs& e) override;
    void onMouseButtonDown(MouseEventArgs& e) override;
    void onMouseButtonUp(MouseEventArgs& e) override;
    void onCaptureLost(WindowEventArgs& e) override;

protected:
    bool testClassName_impl(const String& className) const override {
        return className == "IrregularButton" || Window::testClassName_impl(className);
    }

private:
    void show(int hoverArea, bool pressed);
    void UpdataState();

    int d_hoverArea = 0;
    int d_clickedArea = 0;
    bool d_pressed = false;
    String d_imagesetName;
    String d_imageName;
    std::map<int, bool> d_areaEnabled;
    std::vector<const Image*> d_images;
};

}  // namespace GUI
