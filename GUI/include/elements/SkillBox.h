#pragma once

#include "GUI/include/elements/PictureCell.h"

namespace GUI {

enum SkillBoxTextType { SkillBoxTextTopLeft, SkillBoxTextBottomLeft, SkillBoxTextBottomRight };

// A slot that shows a skill. It does not react when the pointer enters or leaves it.
class SkillBox : public PictureCell {
public:
    static inline const String EventNamespace{"SkillBox"};
    static inline const String WidgetTypeName{"GUI/SkillBox"};
    static inline const String EventOnClick{"SKillBoxClick"};

    SkillBox(const String& type, const String& name);

    int GetSkillID() const { return d_skillID; }
    void SetSkillID(int ID) { d_skillID = ID; }
    void Clear();  // keeps the text at the bottom left

    void onMouseEnters(MouseEventArgs&) override {}
    void onMouseLeaves(MouseEventArgs&) override {}
    void onMouseButtonDown(MouseEventArgs& e) override { click(EventOnClick, EventNamespace, e); }

protected:
    bool testClassName_impl(const String& className) const override {
        return className == "SkillBox" || Window::testClassName_impl(className);
    }

private:
    int d_skillID = 0;
};

}  // namespace GUI
