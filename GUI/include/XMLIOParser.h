#pragma once

#include <map>
#include <memory>

#include "GUI/include/XMLHandler.h"

namespace XMLIO {
class CFileReader;
}

namespace GUI {

// Reads documents of the package file system, in text or binary form, through the system's
// provider. A layout that has loaded is kept, since a list asks for it with each of its rows. Main
// thread only.
class XMLIOParser : public XMLParser {
public:
    XMLIOParser() { d_identifierString = "GUI::XMLIOParser - XMLIO  based parser module for GUI"; }

    // Throws FileIOException for a file that does not open, and what the handler throws.
    void parseXMLFile(XMLHandler& handler, const String& fileName, const String& schemaName,
                      const String& resourceGroup) override;
    // Never throws: of markup that is no document the handler hears nothing.
    void parseXMLContent(XMLHandler& handler, const String& content) override;

protected:
    bool initialiseImpl() override { return true; }
    void cleanupImpl() override { d_layouts.clear(); }

private:
    // The layouts by their paths: a resource group leads elsewhere for each country.
    std::map<String, std::shared_ptr<XMLIO::CFileReader>, String::FastLessCompare> d_layouts;
};

inline XMLParser* createParser() {
    return new XMLIOParser;
}
inline void destroyParser(XMLParser* parser) {
    delete parser;
}

}  // namespace GUI
