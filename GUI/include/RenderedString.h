#pragma once

#include <memory>
#include <vector>

#include "GUI/include/ColourRect.h"
#include "GUI/include/Rect.h"
#include "GUI/include/Size.h"
#include "GUI/include/Vector2.h"

namespace GUI {

class GeometryBuffer;
class RenderedStringComponent;

// A text that is ready for drawing: lines of text runs, images and windows. A RenderedStringParser
// creates it from plain text or markup, and a FormattedRenderedString can arrange its lines.
class RenderedString {
public:
    using ComponentPtr = std::unique_ptr<RenderedStringComponent>;

    RenderedString();  // has one empty line
    RenderedString(const RenderedString& other);
    RenderedString(RenderedString&& other) noexcept;
    RenderedString& operator=(const RenderedString& other);
    RenderedString& operator=(RenderedString&& other) noexcept;
    ~RenderedString();

    void appendComponent(const RenderedStringComponent& component);  // appends a copy
    void appendComponent(ComponentPtr component);
    void appendLineBreak();
    void appendLines(RenderedString lines);
    void clearComponents();  // also removes all lines

    size_t getComponentCount() const { return d_components.size(); }
    size_t getLineCount() const { return d_lines.size(); }

    // These throw if the line does not exist.
    Size getPixelSize(size_t line) const;
    size_t getSpaceCount(size_t line) const;
    void draw(size_t line, GeometryBuffer& buffer, const Vector2& position,
              const ColourRect* modColours, const Rect* clip, float spaceExtra) const;
    // Splits a line `splitPoint` pixels behind its start. Everything before that point moves to
    // `left`, including all earlier lines. An image or a window on that point usually stays in this
    // text. One that is at least `splitPoint` pixels wide moves to `left`, on a line of its own.
    // The former content of `left` is lost.
    void split(size_t line, float splitPoint, RenderedString& left);

    // Switches the border around all characters on or off.
    void SetBorderInf(bool border, const colour& borderColour) const;

    // A number that changes with the lines of the text, so that their layout can be cached. It does
    // not change when a font does: compare Font::getRevision() too. If the text contains windows,
    // each call returns a new number, because windows can change their size by themselves.
    uint64_t getRevision() const { return d_hasWindows ? nextRevision() : d_revision; }

private:
    struct Line {
        size_t first;
        size_t count;
    };

    static uint64_t nextRevision();
    const Line& lineAt(size_t line, const char* operation) const;
    void moveFront(size_t components, RenderedString& to);
    void renumberLines();

    std::vector<ComponentPtr> d_components;
    std::vector<Line> d_lines{{0, 0}};
    bool d_hasWindows = false;
    uint64_t d_revision = nextRevision();
};

}  // namespace GUI
