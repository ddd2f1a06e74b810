#pragma once

#include <string>
#include <string_view>

#include "pfs/xml/CFileReader.h"

namespace XMLIO {

// Writes a document as text in UTF-8, whether it was read from the text or the binary form.
std::string WriteXmlText(const CINode& root);

// Finds a place where the reader has skipped or misunderstood a part of a text document, such as
// attributes in single quotes, text beside elements, CDATA, or characters written as numbers.
// Returns some characters of that place, or an empty text if it finds none.
std::string FindMisreadXml(const CINode& root, std::string_view source);

}  // namespace XMLIO
