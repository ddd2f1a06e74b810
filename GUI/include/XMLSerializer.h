#pragma once

#include <iosfwd>
#include <vector>

#include "GUI/include/String.h"

namespace GUI {

// Writes an XML document element by element. After an error it writes no further elements.
class XMLSerializer {
public:
    explicit XMLSerializer(std::ostream& stream, uint32_t indent = 4);
    ~XMLSerializer();

    XMLSerializer& openTag(const String& name);
    // Call it only between openTag() and the content of the element.
    XMLSerializer& attribute(const String& name, const String& value);
    XMLSerializer& text(const String& text);
    XMLSerializer& closeTag();
    uint32_t getTagCount() const { return d_tagCount; }
    explicit operator bool() const { return !d_error; }

private:
    void breakLine();
    void finishStartTag();

    std::ostream& d_stream;
    std::vector<String> d_tagStack;
    uint32_t d_tagCount = 0;
    uint32_t d_indent;
    bool d_error = false;
    bool d_needClose = false;
    bool d_lastIsText = false;
};

}  // namespace GUI
