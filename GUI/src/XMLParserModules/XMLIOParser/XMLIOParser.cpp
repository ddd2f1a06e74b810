/*
 * Reads XML into a tree and replays the tree to a handler as start, text and end events. Files and
 * strings share walk() but differ in their errors: a damaged file throws, while bad content in a
 * string is dropped quietly. Files parsed with the layout schema stay in d_layouts under their
 * final path, and later calls replay them without reading the file again.
 */
#include "GUI/include/XMLIOParser.h"

#include <vector>

#include "GUI/include/Exceptions.h"
#include "GUI/include/ResourceProvider.h"
#include "GUI/include/System.h"
#include "GUI/include/WindowManager.h"
#include "pfs/xml/CFileReader.h"

namespace GUI {

namespace {

String toString(std::wstring_view text) {
    return String(TextRef(text));
}

// Calls itself for each child element. The readers refuse documents that are nested too deep for
// that.
void walk(const XMLIO::CINode& element, XMLHandler& handler) {
    // The handler gets all attributes together with the start event, so they are gathered first.
    XMLAttributes attributes;
    for (const std::wstring& name : element.GetAttributeNames())
        attributes.add(name, toString(element.Attribute(name)));

    const String name = toString(element.Name());
    handler.elementStart(name, attributes);
    for (const XMLIO::CINode& child : element.GetChildren()) {
        if (child.GetType() == XMLIO::NODE_ELEMENT) {
            walk(child, handler);
        } else if (child.GetType() == XMLIO::NODE_TEXT) {
            const String text = child.GetText();
            // Only empty text is left out. Text and child elements reach the handler in document
            // order.
            if (!text.empty()) handler.text(text);
        }
    }
    handler.elementEnd(name);
}

[[noreturn]] void throwDamaged(const char* stage, const String& fileName) {
    throw FileIOException(String("XMLIOParser: an error occurred while ") + stage +
                          " the XML document '" + fileName + "' - check it for potential errors!.");
}

std::shared_ptr<XMLIO::CFileReader> readDocument(const String& fileName,
                                                 const String& resourceGroup) {
    PFS::CImageData data;
    if (ResourceProvider* const provider = System::getSingleton().getResourceProvider())
        provider->loadRawDataContainer(fileName, data, resourceGroup);
    PFS::CImageFile file(data);
    auto document = std::make_shared<XMLIO::CFileReader>();
    if (document->OpenFile(file) != 0) throwDamaged("opening", fileName);
    // A document that opens without an error may still have no root, and walk() needs one.
    if (!document->GetRootNode()) throwDamaged("parsing", fileName);
    return document;
}

}  // namespace

void XMLIOParser::parseXMLFile(XMLHandler& handler, const String& fileName,
                               const String& schemaName, const String& resourceGroup) {
    const ResourceProvider* const provider = System::getSingleton().getResourceProvider();
    const String path = provider ? provider->getFinalFilename(fileName, resourceGroup) : fileName;
    // The lookup ignores the schema, so a kept layout serves any later request for its path.
    // Changes to the file are not noticed while it is kept.
    const auto kept = d_layouts.find(path);
    const auto document =
        kept != d_layouts.end() ? kept->second : readDocument(fileName, resourceGroup);
    walk(document->GetRootNode(), handler);
    // This comes after the walk, so a document whose handler throws is not kept. If the handler
    // has meanwhile parsed the same path, the document stored first stays.
    if (schemaName == WindowManager::GUILayoutSchemaName) d_layouts.try_emplace(path, document);
}

// The catch also covers exceptions from the handler. Events that it received before an error are
// not undone.
void XMLIOParser::parseXMLContent(XMLHandler& handler, const String& content) try {
    XMLIO::CFileReader reader;
    if (reader.OpenString(std::wstring(content.begin(), content.end())) != 0) return;
    if (const XMLIO::CINode root = reader.GetRootNode()) walk(root, handler);
} catch (const std::exception&) {
    // Markup may come from other players, so errors in it are ignored.
}

}  // namespace GUI
