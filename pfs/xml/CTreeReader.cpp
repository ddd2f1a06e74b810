/*
 * Answers queries on a parsed document from flat lists that a derived reader has filled. A node is
 * a pointer into m_nodes; it names its attributes and children as ranges of indexes, and its
 * strings by their number in m_strings, which gives their place in m_characters. The views
 * returned point into that buffer, so they last only until Clear.
 */
#include "pfs/xml/CTreeReader.h"

namespace XMLIO {

void CTreeReader::Clear() {
    // The root points into m_nodes, so it must not outlive that list's content.
    m_root = nullptr;
    m_nodes = {};
    m_attributes = {};
    m_strings = {};
    m_characters.reset();
}

CAbstractReader::Node CTreeReader::GetChildAt(Node node, uint32_t index) const {
    const TreeNode& parent = At(node);
    // Siblings lie side by side: with firstChild 5 and childCount 3, index 2 gives m_nodes[7] and
    // index 3 gives null.
    return index < parent.childCount ? &m_nodes[parent.firstChild + index] : nullptr;
}

void CTreeReader::GetAttributeNames(Node node, std::vector<std::wstring>& out) const {
    // Uses data() plus an offset, because a node without attributes may have a firstAttribute
    // equal to the list's size, which must not be indexed.
    const Attribute* attribute = m_attributes.data() + At(node).firstAttribute;
    for (uint32_t left = At(node).attributeCount; left > 0; --left, ++attribute)
        out.emplace_back(String(attribute->name));
}

std::vector<CAttribute> CTreeReader::GetAttributes(Node node) const {
    std::vector<CAttribute> all;
    const Attribute* attribute = m_attributes.data() + At(node).firstAttribute;
    for (uint32_t left = At(node).attributeCount; left > 0; --left, ++attribute)
        all.push_back({String(attribute->name), String(attribute->value)});
    return all;
}

bool CTreeReader::GetAttribute(Node node, std::wstring_view name, std::wstring& value) const {
    const std::wstring_view found = FindAttribute(node, name);
    // Tests data() and not the length, so that an attribute with an empty value can still be
    // found. A value of NoString reads as missing.
    if (!found.data()) return false;
    value = found;
    return true;
}

// Loading a table calls this for nearly every field, so it must be fast. The names are compared by
// hand, without a function call: most differ in their length or first character.
std::wstring_view CTreeReader::FindAttribute(Node node, std::wstring_view name) const {
    const Attribute* attribute = m_attributes.data() + At(node).firstAttribute;
    const Attribute* const end = attribute + At(node).attributeCount;
    const StringPlace* const strings = m_strings.data();
    const wchar_t* const characters = m_characters.get();
    for (; attribute != end; ++attribute) {
        const StringPlace& place = strings[attribute->name];
        // Looking for "type", this skips "url" by its length; "time" passes, but the loop below
        // stops after one equal character.
        if (place.size != name.size()) continue;
        const wchar_t* const candidate = characters + place.start;
        size_t same = 0;
        while (same < name.size() && candidate[same] == name[same]) ++same;
        // When a name is repeated, the first attribute in the node's range wins.
        if (same == name.size()) return String(attribute->value);
    }
    return {};
}

}  // namespace XMLIO
