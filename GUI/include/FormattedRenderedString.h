#pragma once
// Arranges the lines of a RenderedString in an area.
//
// format() only stores the area's width, so it costs little to call it in every frame. The lines
// are computed when they are first needed. Unless the text contains windows, they are cached until
// the text, the width, a font or the display's size changes.
#include <cstdint>
#include <memory>
#include <vector>

#include "GUI/include/RenderedString.h"
#include "GUI/include/skin/Formatting.h"

namespace GUI {

class Font;

class FormattedRenderedString {
public:
    virtual ~FormattedRenderedString() = default;
    FormattedRenderedString(const FormattedRenderedString&) = delete;
    FormattedRenderedString& operator=(const FormattedRenderedString&) = delete;

    // The caller owns the text, and has to keep it alive as long as this object is used.
    const RenderedString& getRenderedString() const { return *d_renderedString; }
    void setRenderedString(const RenderedString& string) { d_renderedString = &string; }

    void format(const Size& area) { d_width = area.d_width; }
    virtual void draw(GeometryBuffer& buffer, const Vector2& position, const ColourRect* modColours,
                      const Rect* clip) const = 0;
    virtual size_t getFormattedLineCount() const = 0;
    virtual float getHorizontalExtent() const = 0;
    virtual float getVerticalExtent() const = 0;

    virtual void SetBorderInf(bool border, const colour& borderColour) const {
        d_renderedString->SetBorderInf(border, borderColour);
    }

protected:
    explicit FormattedRenderedString(const RenderedString& string) : d_renderedString(&string) {}

    // Whether anything that the lines depend on has changed since the last call. Always true if the
    // text contains windows.
    bool isOutdated() const;
    // Copies the text to `wrapped` and breaks the lines that are too wide. Returns the index of the
    // line after the last break, or 0 if there is no break.
    size_t wrap(RenderedString& wrapped) const;

    const RenderedString* d_renderedString;
    float d_width = 0;

private:
    // Everything that the lines depend on. `text` and `fonts` are revision numbers.
    struct State {
        uint64_t text = 0;
        uint32_t fonts = 0;
        float width = 0;
        const Font* defaultFont = nullptr;
        Size display;
        bool operator==(const State& other) const;
    };
    mutable State d_formatted;
};

// Base class of the formatters that do not break lines.
class AlignedRenderedString : public FormattedRenderedString {
public:
    void draw(GeometryBuffer& buffer, const Vector2& position, const ColourRect* modColours,
              const Rect* clip) const override;
    size_t getFormattedLineCount() const override { return d_renderedString->getLineCount(); }
    float getHorizontalExtent() const override;
    float getVerticalExtent() const override;
    // Lines from this index on are not justified.
    void setFirstKept(size_t line) { d_firstKept = line; }

protected:
    struct Line {
        Size size;
        float x = 0;
        float stretch = 0;     // the width that is added to all spaces together
        float spaceExtra = 0;  // the width that is added to each space
    };

    using FormattedRenderedString::FormattedRenderedString;
    // `room` is the area's width minus the line's. It is negative when the line is too wide.
    virtual void place(Line& line, float room, size_t number) const = 0;

    size_t d_firstKept = SIZE_MAX;

private:
    const std::vector<Line>& lines() const;

    mutable std::vector<Line> d_lines;
};

class LeftAlignedRenderedString : public AlignedRenderedString {
public:
    explicit LeftAlignedRenderedString(const RenderedString& s) : AlignedRenderedString(s) {}

private:
    void place(Line&, float, size_t) const override {}
};

class RightAlignedRenderedString : public AlignedRenderedString {
public:
    explicit RightAlignedRenderedString(const RenderedString& s) : AlignedRenderedString(s) {}

private:
    void place(Line& line, float room, size_t) const override { line.x = room; }
};

class CentredRenderedString : public AlignedRenderedString {
public:
    explicit CentredRenderedString(const RenderedString& s) : AlignedRenderedString(s) {}

private:
    void place(Line& line, float room, size_t) const override { line.x = room * 0.5f; }
};

class JustifiedRenderedString : public AlignedRenderedString {
public:
    explicit JustifiedRenderedString(const RenderedString& s) : AlignedRenderedString(s) {}

private:
    void place(Line& line, float room, size_t number) const override;
};

// Breaks lines that are too wide for the area, and lets T align the resulting lines. In a justified
// text, the lines after the last break are not justified.
template <class T> class RenderedStringWordWrapper : public FormattedRenderedString {
public:
    explicit RenderedStringWordWrapper(const RenderedString& s) : FormattedRenderedString(s) {}

    void draw(GeometryBuffer& buffer, const Vector2& position, const ColourRect* modColours,
              const Rect* clip) const override {
        lines().draw(buffer, position, modColours, clip);
    }
    size_t getFormattedLineCount() const override { return lines().getFormattedLineCount(); }
    float getHorizontalExtent() const override { return lines().getHorizontalExtent(); }
    float getVerticalExtent() const override { return lines().getVerticalExtent(); }
    void SetBorderInf(bool border, const colour& borderColour) const override {
        FormattedRenderedString::SetBorderInf(border, borderColour);
        lines().SetBorderInf(border, borderColour);
    }

private:
    const T& lines() const {
        if (isOutdated()) {
            d_lines.setFirstKept(wrap(d_wrapped));
            d_lines.format({d_width, 0});
        }
        return d_lines;
    }

    mutable RenderedString d_wrapped;
    mutable T d_lines{d_wrapped};
};

std::unique_ptr<FormattedRenderedString> makeFormattedString(HorizontalTextFormatting formatting,
                                                             const RenderedString& string);

}  // namespace GUI
