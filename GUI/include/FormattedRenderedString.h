#pragma once
// Puts the lines of a RenderedString into an area.
//
// The lines are worked out when they are first needed and kept until the text, the width or a font
// changes. Asking for the format in every frame is therefore right, and cheap.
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

    // The text belongs to the caller, who keeps it as long as the formatter is asked for anything.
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

    // True once after each change: the lines are to be worked out again.
    bool isOutdated() const;
    // Answers the first of the lines behind the last one that was broken.
    size_t wrap(RenderedString& wrapped) const;

    const RenderedString* d_renderedString;
    float d_width = 0;

private:
    // All that the lines depend on.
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

// Base of those that keep each line whole.
class AlignedRenderedString : public FormattedRenderedString {
public:
    void draw(GeometryBuffer& buffer, const Vector2& position, const ColourRect* modColours,
              const Rect* clip) const override;
    size_t getFormattedLineCount() const override { return d_renderedString->getLineCount(); }
    float getHorizontalExtent() const override;
    float getVerticalExtent() const override;
    // From this line on, nothing is stretched.
    void setFirstKept(size_t line) { d_firstKept = line; }

protected:
    struct Line {
        Size size;
        float x = 0;
        float stretch = 0;     // what all spaces grow by
        float spaceExtra = 0;  // and each of them
    };

    using FormattedRenderedString::FormattedRenderedString;
    // Room is what the line leaves of the area's width: less than 0 when it is wider.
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

// Breaks lines that are too wide for the area. T puts what comes of them in their places, but the
// last lines of a justified text stay as they are.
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
