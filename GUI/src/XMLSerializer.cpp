/*
 * Writes an XML document to a stream step by step, through calls that can be chained. The stack of
 * open tags supplies the names for the end tags and the depth for the indentation. A start tag
 * stays open until text, a child or its end follows, so that attributes can still be added. After
 * an error, the writing methods do nothing more.
 */
#include "GUI/include/XMLSerializer.h"

#include <ostream>

#include "GUI/include/TextUtils.h"

namespace GUI {

XMLSerializer::XMLSerializer(std::ostream& stream, uint32_t indent)
    : d_stream(stream), d_indent(indent) {
    d_stream << "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n";
    d_error = !d_stream;
}

XMLSerializer::~XMLSerializer() {
    if (!d_error || !d_tagStack.empty()) d_stream << '\n';
}

// Begins a new line, except next to text, which must not get additional white space.
void XMLSerializer::breakLine() {
    if (!d_lastIsText) d_stream << '\n' << std::string(d_tagStack.size() * d_indent, ' ');
}

void XMLSerializer::finishStartTag() {
    if (d_needClose) d_stream << '>';
    d_needClose = false;
}

XMLSerializer& XMLSerializer::openTag(const String& name) {
    if (d_error) return *this;
    ++d_tagCount;
    finishStartTag();
    breakLine();
    d_stream << '<' << name << ' ';
    d_tagStack.push_back(name);
    d_needClose = true;
    d_lastIsText = false;
    d_error = !d_stream;
    return *this;
}

XMLSerializer& XMLSerializer::attribute(const String& name, const String& value) {
    // An attribute is possible only directly after openTag() or another attribute. Elsewhere it
    // stops all further output.
    if (!d_needClose) d_error = true;
    if (d_error) return *this;
    String escaped = escapeMarkup(value);
    // A parser would turn a raw line break in an attribute into a space, so a backslash and an "n"
    // are written instead.
    for (auto at = escaped.find('\n'); at != String::npos; at = escaped.find('\n', at))
        escaped.erase(at, 1).insert(at, "\\n");
    d_stream << name << "=\"" << escaped << "\" ";
    d_lastIsText = false;
    d_error = !d_stream;
    return *this;
}

XMLSerializer& XMLSerializer::text(const String& text) {
    if (d_error) return *this;
    finishStartTag();
    d_stream << escapeMarkup(text);
    d_lastIsText = true;
    d_error = !d_stream;
    return *this;
}

XMLSerializer& XMLSerializer::closeTag() {
    if (d_tagStack.empty()) d_error = true;
    if (d_error) return *this;
    const String name = d_tagStack.back();
    // The tag is removed before breakLine() measures the depth. With an indent of 4, a tag at
    // depth 1 thus begins and ends after 4 spaces.
    d_tagStack.pop_back();
    if (d_needClose) {
        d_stream << "/>";
    } else {
        breakLine();
        d_stream << "</" << name << '>';
    }
    d_needClose = false;
    d_lastIsText = false;
    d_error = !d_stream;
    return *this;
}

}  // namespace GUI
