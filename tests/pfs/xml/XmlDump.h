// Writes a document in one line, so that a test can compare it:
// element(attribute=value)[children], 'text', !comment.
#pragma once

#include <string>

#include "pfs/xml/CFileReader.h"
#include "util/StringCover.h"

// Recurses through the children. Text and other nodes return early, since they are written without
// attributes or children.
inline std::string Dump(const XMLIO::CINode& node) {
    const std::string name = ws2s(node.GetName());
    const std::string text = ws2s(node.GetText());
    if (node.GetType() == XMLIO::NODE_TEXT) return "'" + text + "'";
    // Falls back to the name when such a node has no text.
    if (node.GetType() == XMLIO::NODE_OTHER) return "!" + (text.empty() ? name : text);

    std::string attributes;
    for (const std::wstring& attribute : node.GetAttributeNames())
        attributes += " " + ws2s(attribute) + "=" + ws2s(node.GetAttribute(attribute));
    std::string children;
    // Each child brings a leading space, which substr(1) below removes from the first.
    for (const XMLIO::CINode& child : node.GetChildren()) children += " " + Dump(child);
    return name + (attributes.empty() ? "" : "(" + attributes.substr(1) + ")") +
           (children.empty() ? "" : "[" + children.substr(1) + "]");
}

inline std::string Dump(const XMLIO::CFileReader& reader) {
    const XMLIO::CINode root = reader.GetRootNode();
    // A reader whose last document failed has no root to describe.
    return root ? Dump(root) : "no root";
}
