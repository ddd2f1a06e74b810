#pragma once

#include <map>
#include <memory>

#include "GUI/include/XMLHandler.h"

namespace XMLIO {
class CFileReader;
}

namespace GUI {

// Reads XML files in text or binary form, through the System's resource provider, and XML in
// strings. Layout files are cached after loading, because a list loads the same layout for each of
// its rows. Main thread only.
class XMLIOParser : public XMLParser {
public:
    XMLIOParser() { d_identifierString = "GUI::XMLIOParser - XMLIO  based parser module for GUI"; }

    // Throws if the file cannot be read. Exceptions of the handler are passed on.
    void parseXMLFile(XMLHandler& handler, const String& fileName, const String& schemaName,
                      const String& resourceGroup) override;
    // Never throws. If the markup cannot be read, the handler is not called.
    void parseXMLContent(XMLHandler& handler, const String& content) override;

protected:
    bool initialiseImpl() override { return true; }
    void cleanupImpl() override { d_layouts.clear(); }

private:
    // Cached layouts by path. The name alone is not enough, because a resource group can be given
    // another directory.
    std::map<String, std::shared_ptr<XMLIO::CFileReader>, String::FastLessCompare> d_layouts;
};

inline XMLParser* createParser() {
    return new XMLIOParser;
}
inline void destroyParser(XMLParser* parser) {
    delete parser;
}

}  // namespace GUI
