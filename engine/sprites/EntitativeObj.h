/*
 * Keeps the display state of an object and decides from it whether the object is drawn. Render()
 * needs both visibility flags before it calls RenderEntity(), which a derived class supplies. The
 * title is a number with an alignment and a size, which TitleArea() combines with
 * GetTitleLocation(). The highlight, the mouse test mode and the title's visibility are only
 * stored here.
 */
#pragma once

#include <utility>

#include "engine/core/EngineBase.h"
#include "engine/sprites/ISelectableObj.h"
#include "engine/sprites/Renderable.h"

namespace Vendrake {

// The common base of sprites and immovable objects.
class EntitativeObj : public Renderable, public virtual ISelectableObj {
public:
    void SetVisible(bool visible) override { visible_ = visible; }
    bool IsVisiable() const override { return visible_; }
    void SetEntityVisible(bool visible) override { entityVisible_ = visible; }
    bool IsEntityVisible() const override { return entityVisible_; }
    void SetHighlight(bool highlight) override { highlight_ = highlight; }
    bool IsHighlight() const override { return highlight_; }
    void SetMouseTestMode(VKMOUSE_TEST_MODE mode) override { mouseTestMode_ = mode; }
    VKMOUSE_TEST_MODE GetMouseTestMode() const override { return mouseTestMode_; }

    // Replaces the whole title, so its width and height go back to 0. SetTitleSize() must
    // therefore come after this call.
    void SetTitle(unsigned title, VKTITLE_ALIGN alignment) override { title_ = {title, alignment}; }
    unsigned GetTitle() const override { return title_.handle; }
    // Resets the size to 0 and the alignment to TITLE_ABOVE, too.
    unsigned UnsetTitle() override { return std::exchange(title_, {}).handle; }
    void SetTitleVisible(bool visible) override { titleVisible_ = visible; }
    bool IsTitleVisible() const override { return titleVisible_; }
    void SetTitleSize(int width, int height) override {
        title_.width = width;
        title_.height = height;
    }
    int GetTitleWidth() const override { return title_.width; }
    int GetTitleHeight() const override { return title_.height; }

    void Render(Canvas* canvas) override {
        if (visible_ && entityVisible_) RenderEntity(canvas);
    }
    virtual void RenderEntity(Canvas* canvas) = 0;  // draws it even if it is invisible

protected:
    explicit EntitativeObj(EngineBase& engine) : engine_(engine) {}

    // The area of the title in the world.
    CRECT TitleArea() const {
        const CPOINT at = GetTitleLocation();
        // Centres the title on the location. A title of 41 x 10 above (100, 50) gets left = 100 -
        // 20 = 80 and top = 40, so the area is {80, 40, 121, 50}.
        const int left = at.x - title_.width / 2;
        const int top = title_.alignment == TITLE_ABOVE ? at.y - title_.height : at.y;
        return {left, top, left + title_.width, top + title_.height};
    }
    bool IsTitleAbove() const { return title_.alignment == TITLE_ABOVE; }

    EngineBase& engine_;

private:
    struct Title {
        unsigned handle = 0;
        VKTITLE_ALIGN alignment = TITLE_ABOVE;
        int width = 0;
        int height = 0;
    };

    bool visible_ = true;
    bool entityVisible_ = true;
    bool titleVisible_ = true;
    bool highlight_ = false;
    VKMOUSE_TEST_MODE mouseTestMode_ = MOUSE_TEST_ALPHA;
    Title title_;
};

}  // namespace Vendrake
