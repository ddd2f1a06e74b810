#pragma once

#include "GUI/include/elements/AreaMap.h"

namespace GUI {

// A wheel with up to six areas. A tap on an area turns the wheel by that area's angle. The window
// only computes the angle: its image is drawn without the rotation.
class IrregularFigure : public AreaMap {
public:
    static inline const String EventNamespace{"IrregularFigure"};
    static inline const String WidgetTypeName{"GUI/IrregularFigure"};
    // The event of an area has this name, followed by the area's number.
    static inline const String EventAreaClicked{"IrregularFigureClicked"};

    IrregularFigure(const String& type, const String& name)
        : AreaMap(type, name, EventAreaClicked) {}

    const Image* GetBackImage() const { return d_backImage; }
    void SetBackImage(const Image* image);

    bool SetRotationTarget(int areaID);  // false while the wheel turns, or for area 0
    static float GetAngleByClickAreaID(int areaID);
    float GetAngle() const;  // in degrees

    void onMouseButtonDown(MouseEventArgs& e) override;

protected:
    void updateSelf(float elapsed) override;
    bool testClassName_impl(const String& className) const override {
        return className == "IrregularFigure" || Window::testClassName_impl(className);
    }

private:
    const Image* d_backImage = nullptr;
    int d_targetArea = 0;
    bool d_rotating = false;
    float d_baseAngle = 0;
    float d_rotationTime = 0;
};

}  // namespace GUI
