/*
 * Extends a picture cell with an integer ID for the caller's use and reports mouse presses under
 * its own event name.
 */
#pragma once

#include "GUI/include/elements/PictureCell.h"

namespace GUI {

// A small slot with a picture and no texts.
class GameBox : public PictureCell {
public:
    static inline const String EventNamespace{"GameBox"};
    static inline const String WidgetTypeName{"GUI/GameBox"};
    static inline const String EventOnClick{"GameBoxClick"};

    GameBox(const String& type, const String& name);

    int GetGameBoxID() const { return d_gameBoxID; }
    void SetGameBoxID(int ID) { d_gameBoxID = ID; }
    void Clear();

    // Reacts to the press, not the release, and hands the event on without checking here which
    // button it was.
    void onMouseButtonDown(MouseEventArgs& e) override { click(EventOnClick, EventNamespace, e); }

protected:
    bool testClassName_impl(const String& className) const override {
        return className == "GameBox" || Window::testClassName_impl(className);
    }

private:
    int d_gameBoxID = 0;
};

}  // namespace GUI
