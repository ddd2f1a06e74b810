#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "pfs/xml/CFileReader.h"

namespace XMLIO {

// The common form of an open document: lists of strings, attributes and nodes that refer to each
// other by index. The readers of the text and the binary form derive from this class and fill the
// lists.
class CTreeReader : public CAbstractReader {
public:
    int OpenFile(PFS::CBaseFile& file) { return OpenData(file.GetImage()); }
    virtual void Close() { Clear(); }
    bool GetRootNode(CINode& out) const {  // returns false when there is no root
        out = CINode(this, m_root);
        return bool(out);
    }

    Node GetRoot() const override { return m_root; }
    int GetType(Node node) const override { return At(node).type; }
    uint32_t GetChildrenCount(Node node) const override { return At(node).childCount; }
    Node GetChildAt(Node node, uint32_t index) const override;
    std::wstring_view GetName(Node node) const override { return String(At(node).name); }
    std::wstring_view GetText(Node node) const override { return String(At(node).text); }
    void GetAttributeNames(Node node, std::vector<std::wstring>& out) const override;
    bool GetAttribute(Node node, std::wstring_view name, std::wstring& value) const override;
    std::vector<CAttribute> GetAttributes(Node node) const override;
    std::wstring_view FindAttribute(Node node, std::wstring_view name) const override;

protected:
    // Deeper documents are refused, so that a damaged or malicious one cannot overflow the stack.
    static constexpr size_t MaxDepth = 256;

    // The index of a missing string, which reads as an empty one.
    static constexpr uint32_t NoString = ~0u;

    struct StringPlace {
        uint32_t start;
        uint32_t size;
    };
    struct Attribute {
        uint32_t name;  // never NoString
        uint32_t value;
    };
    struct TreeNode {
        int type = NODE_ELEMENT;
        uint32_t name = NoString;
        uint32_t text = NoString;
        uint32_t firstAttribute = 0;
        uint32_t attributeCount = 0;
        uint32_t firstChild = 0;  // index in m_nodes; the other children follow it
        uint32_t childCount = 0;
    };

    void Clear();

    std::unique_ptr<wchar_t[]> m_characters;
    std::vector<StringPlace> m_strings;
    std::vector<Attribute> m_attributes;
    std::vector<TreeNode> m_nodes;
    const TreeNode* m_root = nullptr;

private:
    static const TreeNode& At(Node node) { return *static_cast<const TreeNode*>(node); }
    std::wstring_view String(uint32_t number) const {
        if (number == NoString) return {};
        return {m_characters.get() + m_strings[number].start, m_strings[number].size};
    }
};

}  // namespace XMLIO
