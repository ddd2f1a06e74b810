#pragma once

#include <string>
#include <string_view>

#include "pfs/xml/CFileReader.h"

namespace XMLIO {

// Writes a document as text in UTF-8, whether it was read from the text or the binary form.
std::string WriteXmlText(const CINode& root);

// Finds the first place where the reader has skipped or misunderstood a part of a text document:
// attributes in single quotes or on lines of their own, text beside elements, CDATA, or characters
// written as numbers. Returns some characters of that place, or an empty text when there is none.
std::string FindMisreadXml(const CINode& root, std::string_view source);

}  // namespace XMLIO
