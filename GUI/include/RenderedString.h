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

// A text ready for drawing: runs of characters, images and windows, in lines. Parsers make it from
// markup, a FormattedRenderedString puts its lines in their places.
class RenderedString {
public:
    using ComponentPtr = std::unique_ptr<RenderedStringComponent>;

    RenderedString();  // one empty line
    RenderedString(const RenderedString& other);
    RenderedString(RenderedString&& other) noexcept;
    RenderedString& operator=(const RenderedString& other);
    RenderedString& operator=(RenderedString&& other) noexcept;
    ~RenderedString();

    void appendComponent(const RenderedStringComponent& component);  // a copy of it
    void appendComponent(ComponentPtr component);
    void appendLineBreak();
    void appendLines(RenderedString lines);
    void clearComponents();  // no line is left either

    size_t getComponentCount() const { return d_components.size(); }
    size_t getLineCount() const { return d_lines.size(); }

    // These throw for a line that there is not.
    Size getPixelSize(size_t line) const;
    size_t getSpaceCount(size_t line) const;
    void draw(size_t line, GeometryBuffer& buffer, const Vector2& position,
              const ColourRect* modColours, const Rect* clip, float spaceExtra) const;
    // Moves to left, which is emptied first, all that lies before the split point of the line.
    void split(size_t line, float splitPoint, RenderedString& left);

    // Draws all characters with a border, or without.
    void SetBorderInf(bool border, const colour& borderColour) const;

    // Differs whenever a line may have another size: whoever keeps what it has worked out compares.
    // It differs each time for a text with windows in it, which grow and shrink by themselves.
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
