/*
 * Gives typed access to the attributes of an XML element, and passes the events of a parser on to
 * nested handlers. The typed getters share one rule: a missing attribute yields the caller's
 * default, but one that is present and cannot be converted throws InvalidRequestException. A
 * ChainedXMLHandler hands its element events to the nested handler until that one reports
 * completion, and then handles them itself again. XMLParser uses a flag to pair each successful
 * start with one cleanup.
 */
#include "GUI/include/XMLHandler.h"

#include <iterator>

#include "GUI/include/Exceptions.h"
#include "util/FromChars.h"

namespace GUI {

namespace {

const char BadIndex[] = " - The specified index is out of range for this XMLAttributes block.";

[[noreturn]] void throwUnconverted(const String& name, const String& value, const char* type) {
    throw InvalidRequestException(
        "XMLAttributes::getValueAsInteger - failed to convert attribute '" + name +
        "' with value '" + value + "' to " + type + ".");
}

// Reads the number at the beginning of the text, whatever the locale. The rest of the text is
// ignored.
template <class Number> bool convert(const String& text, Number& number) {
    // For " +12px", the loop skips the blank and the next step skips the plus sign, so the
    // conversion starts at "12px". The terminating zero of the text is no white space, so the loop
    // stops there at the latest.
    const char* at = text.c_str();
    const char* const end = at + text.utf8_length();
    while (*at == ' ' || (*at >= '\t' && *at <= '\r')) ++at;
    if (*at == '+') ++at;
    return FromChars(at, end, number).ec == std::errc();
}

// The type of `otherwise` selects the conversion, so an int64_t default reads a 64-bit number.
template <class Number> Number valueAs(const XMLAttributes& attributes, const String& name,
                                       Number otherwise, const char* type) {
    const String* value = attributes.find(name);
    if (!value) return otherwise;
    // It has no value until convert() succeeds. The failing path never returns, so no unset number
    // gets out.
    Number number;
    if (!convert(*value, number)) throwUnconverted(name, *value, type);
    return number;
}

}  // namespace

const String& XMLAttributes::getName(size_t index) const {
    // The index follows the order of d_attributes, as in getValue(), so the same index gives a
    // matching name and value while no attribute is added.
    if (index < getCount()) return std::next(d_attributes.begin(), index)->first;
    throw InvalidRequestException(String("XMLAttributes::getName") + BadIndex);
}

const String& XMLAttributes::getValue(size_t index) const {
    if (index < getCount()) return std::next(d_attributes.begin(), index)->second;
    throw InvalidRequestException(String("XMLAttributes::getValue") + BadIndex);
}

// Null tells that the attribute is missing, which an empty value does not. The pointer leads into
// the container, so it must not be used after the attribute is gone.
const String* XMLAttributes::find(const String& name) const {
    const auto attribute = d_attributes.find(name);
    return attribute == d_attributes.end() ? nullptr : &attribute->second;
}

const String& XMLAttributes::getValue(const String& name) const {
    if (const String* value = find(name)) return *value;
    throw UnknownObjectException(
        "XMLAttributes::getValue - no value exists for an attribute named '" + name + "'.");
}

// The result is a copy, because `otherwise` may be a temporary that the caller does not keep.
String XMLAttributes::getValueAsString(const String& name, const String& otherwise) const {
    const String* value = find(name);
    return value ? *value : otherwise;
}

// Only these four exact spellings count. "True" or "yes" throws instead of giving the default.
bool XMLAttributes::getValueAsBool(const String& name, bool otherwise) const {
    const String* value = find(name);
    if (!value) return otherwise;
    if (*value == "true" || *value == "1") return true;
    if (*value == "false" || *value == "0") return false;
    throwUnconverted(name, *value, "bool");
}

int XMLAttributes::getValueAsInteger(const String& name, int otherwise) const {
    return valueAs(*this, name, otherwise, "integer");
}

int64_t XMLAttributes::getValueAsInt64(const String& name, int64_t otherwise) const {
    return valueAs(*this, name, otherwise, "integer");
}

float XMLAttributes::getValueAsFloat(const String& name, float otherwise) const {
    return valueAs(*this, name, otherwise, "float");
}

void ChainedXMLHandler::elementStart(const String& element, const XMLAttributes& attributes) {
    // If the local method installs a nested handler, that handler does not see this element's
    // start. Its events begin with the next one.
    if (!d_chainedHandler) return elementStartLocal(element, attributes);
    d_chainedHandler->elementStart(element, attributes);
    if (d_chainedHandler->completed()) d_chainedHandler.reset();
}

void ChainedXMLHandler::elementEnd(const String& element) {
    if (!d_chainedHandler) return elementEndLocal(element);
    d_chainedHandler->elementEnd(element);
    // The handler is released only after its own call has returned. The end tag that completes it
    // is not passed to elementEndLocal().
    if (d_chainedHandler->completed()) d_chainedHandler.reset();
}

bool XMLParser::initialise() {
    // A failed start leaves the flag false, so the next call tries again.
    if (!d_initialised) d_initialised = initialiseImpl();
    return d_initialised;
}

void XMLParser::cleanup() {
    if (d_initialised) cleanupImpl();
    d_initialised = false;
}

}  // namespace GUI
