#pragma once

#include <cstdint>
#include <map>
#include <memory>

#include "GUI/include/PropertySet.h"
#include "GUI/include/String.h"

namespace GUI {

// The attributes of one element. Shorter names come first, whatever the order in the document.
class XMLAttributes {
public:
    void add(const String& name, const String& value) { d_attributes[name] = value; }
    void remove(const String& name) { d_attributes.erase(name); }
    void clear() { d_attributes.clear(); }
    bool exists(const String& name) const { return find(name) != nullptr; }
    const String* find(const String& name) const;  // null when there is none
    size_t getCount() const { return d_attributes.size(); }
    const String& getName(size_t index) const;
    const String& getValue(size_t index) const;
    const String& getValue(const String& name) const;  // throws when there is none

    // These return `otherwise` if the attribute is missing. They throw if its value cannot be
    // converted.
    String getValueAsString(const String& name, const String& otherwise = String()) const;
    bool getValueAsBool(const String& name, bool otherwise = false) const;
    int getValueAsInteger(const String& name, int otherwise = 0) const;
    int64_t getValueAsInt64(const String& name, int64_t otherwise = 0) const;
    float getValueAsFloat(const String& name, float otherwise = 0) const;

private:
    std::map<String, String, String::FastLessCompare> d_attributes;
};

// Receives what a parser reads from a document: the start and end of each element, and texts.
class XMLHandler {
public:
    virtual ~XMLHandler() = default;
    virtual void elementStart(const String&, const XMLAttributes&) {}
    virtual void elementEnd(const String&) {}
    virtual void text(const String&) {}
};

// A handler that can leave a part of the document to another one. While d_chainedHandler is set,
// that handler gets the start and end of each element. It is deleted once it has completed.
class ChainedXMLHandler : public XMLHandler {
public:
    void elementStart(const String& element, const XMLAttributes& attributes) final;
    void elementEnd(const String& element) final;
    bool completed() const { return d_completed; }

protected:
    virtual void elementStartLocal(const String& element, const XMLAttributes& attributes) = 0;
    virtual void elementEndLocal(const String& element) = 0;

    std::unique_ptr<ChainedXMLHandler> d_chainedHandler;
    bool d_completed = false;
};

// Reads a document and passes its content to a handler. XMLIOParser is the built-in implementation.
class XMLParser : public PropertySet {
public:
    const String& getIdentifierString() const { return d_identifierString; }

    // The System calls initialise() before it uses the parser, and cleanup() afterwards. If
    // initialise() fails, it may be called again.
    bool initialise();
    void cleanup();

    virtual void parseXMLFile(XMLHandler& handler, const String& fileName, const String& schemaName,
                              const String& resourceGroup) = 0;
    virtual void parseXMLContent(XMLHandler& handler, const String& content) = 0;

protected:
    virtual bool initialiseImpl() = 0;
    virtual void cleanupImpl() = 0;

    String d_identifierString{"Unknown XML parser (vendor did not set the ID string!)"};

private:
    bool d_initialised = false;
};

}  // namespace GUI
