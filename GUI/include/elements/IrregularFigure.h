#pragma once

#include "GUI/include/elements/AreaMap.h"

namespace GUI {

// A wheel of up to six areas that turns towards the one that is tapped. The caller reads the
// angle each frame and draws the wheel.
class IrregularFigure : public AreaMap {
public:
    static inline const String EventNamespace{"IrregularFigure"};
    static inline const String WidgetTypeName{"GUI/IrregularFigure"};
    static inline const String EventAreaClicked{"IrregularFigureClicked"};  // with the number

    IrregularFigure(const String& type, const String& name)
        : AreaMap(type, name, EventAreaClicked) {}

    const Image* GetBackImage() const { return d_backImage; }
    void SetBackImage(const Image* image);

    bool SetRotationTarget(int areaID);  // false while it turns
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
