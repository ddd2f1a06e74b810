#pragma once

#include <string>
#include <string_view>

#include "pfs/xml/CFileReader.h"

namespace XMLIO {

// A document of either form as text in UTF-8.
std::string WriteXmlText(const CINode& root);

// Where the source of a text document says something that the reader left out or took for something
// else: attributes in single quotes or on lines of their own, text beside elements, CDATA,
// characters by number. Empty when there is no such place.
std::string FindMisreadXml(const CINode& root, std::string_view source);

}  // namespace XMLIO
