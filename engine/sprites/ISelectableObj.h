#pragma once

#include "engine/core/Types.h"

namespace Vendrake {

// How TestPoint() of an immovable object decides whether a point is on the object. For a sprite,
// TestPoint() is always true.
enum VKMOUSE_TEST_MODE {
    MOUSE_TEST_NONE = 0,     // any point is on the object
    MOUSE_TEST_OUTLINE = 1,  // within the outline of the shown frame's first picture
    MOUSE_TEST_ALPHA = 2     // on its opaque pixels; not supported, so never true
};

enum VKTITLE_ALIGN { TITLE_ABOVE = 0, TITLE_BELOW = 1 };

// An object to which a player can point. Positions are in map pixels. Only the sprites of
// IEngine::CreateEngineSprite(), which do not belong to the world, have positions on the screen.
class ISelectableObj {
public:
    virtual ~ISelectableObj() = default;

    virtual void SetLocation(const CPOINT& location) = 0;
    virtual CPOINT GetLocation() const = 0;
    virtual void SetDirection(VKDIRECTION direction) = 0;
    virtual VKDIRECTION GetDirection() const = 0;

    virtual void SetVisible(bool visible) = 0;
    virtual bool IsVisiable() const = 0;
    virtual void SetEntityVisible(bool visible) = 0;
    virtual bool IsEntityVisible() const = 0;
    virtual void SetHighlight(bool highlight) = 0;
    virtual bool IsHighlight() const = 0;

    virtual void SetMouseTestMode(VKMOUSE_TEST_MODE mode) = 0;
    virtual VKMOUSE_TEST_MODE GetMouseTestMode() const = 0;
    virtual bool TestPoint(const CPOINT& point) const = 0;

    // The title is the object's name plate. `title` is any number that the caller gives it. The
    // engine does not draw the title, and only uses its size and place.
    virtual void SetTitle(unsigned title, VKTITLE_ALIGN alignment) = 0;
    virtual unsigned GetTitle() const = 0;
    virtual unsigned UnsetTitle() = 0;  // returns the number that was set
    virtual void SetTitleVisible(bool visible) = 0;
    virtual bool IsTitleVisible() const = 0;
    virtual void SetTitleSize(int width, int height) = 0;
    virtual int GetTitleWidth() const = 0;
    virtual int GetTitleHeight() const = 0;
    virtual CPOINT GetTitleLocation() const = 0;
};

}  // namespace Vendrake
