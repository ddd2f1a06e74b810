#include "pfs/xml/XmlSchema.h"

#include <algorithm>
#include <cwctype>
#include <map>

namespace slim {

namespace {

const std::wstring LineEnd = L"\r\n";
const std::wstring Separator = std::wstring(99, L'/') + LineEnd;

bool IsMarked(const XmlNode& schema, const wchar_t* mark) {
    return schema.readAttributeAsBool(mark, false);
}

void Mark(XmlNode& schema, const wchar_t* mark) {
    XmlAttribute* const attribute = schema.findAttribute(mark);
    (attribute ? attribute : schema.addAttribute(mark, L""))->setBool(true);
}

bool IsNamedLikeAHolder(const XmlNode* holder, const std::wstring& name) {
    while (holder && holder->getName() != name) holder = holder->getParent();
    return holder != nullptr;
}

bool EndsWith(const std::wstring& text, const std::wstring& characters, size_t fromEnd = 0) {
    return text.size() > fromEnd &&
           characters.find(text[text.size() - 1 - fromEnd]) != std::wstring::npos;
}

// A member of a generated record. It stands for one element of the schema, and is a value, a
// record, a vector of either, or a pointer to a record.
struct Member {
    explicit Member(const XmlNode& schema)
        : element(schema.getName()),
          type(schema.readAttributeAsString(ATTR_TYPE, L"")),
          isAttribute(IsMarked(schema, ATTR_ATTRIBUTE)),
          isMultiple(IsMarked(schema, ATTR_MULTIPLE)),
          isPointer(IsMarked(schema, ATTR_RECURSIVE) && !isMultiple),
          isRecord(!schema.isEmpty() || IsMarked(schema, ATTR_RECURSIVE)) {
        const XmlAttribute* const given = schema.findAttribute(ATTR_DEFAULT);
        const bool isText = type == L"string";
        otherwise = !given   ? XmlSchema::getTypeDefaultValue(type)
                    : isText ? L"L\"" + given->getString() + L"\""
                             : given->getString();
        isInitialised = !isMultiple && !isRecord && !type.empty() && (given || !isText);
    }

    // Returns false for a value without a type in the schema. The record gets no member for it.
    bool IsKnown() const { return isRecord || !type.empty(); }
    std::wstring TypeText() const {
        if (isMultiple)
            return L"std::vector<" + (isRecord ? element : XmlSchema::getSimpleTypeString(type)) +
                   L">";
        if (isPointer) return L"std::unique_ptr<" + element + L">";
        // A member that is a record has the same name as its type, so "struct" marks the type.
        return isRecord ? L"struct " + element : XmlSchema::getSimpleTypeString(type);
    }
    std::wstring Name() const {
        return isPointer ? L"Child" : isMultiple ? XmlSchema::getPluralName(element) : element;
    }

    // Fills the placeholders in a line of generated source: $m becomes the member, $e the element's
    // name, $T the type as it appears in the names of getters and setters, $d the default value.
    std::wstring Fill(const wchar_t* line) const {
        std::wstring getter = type;
        if (!getter.empty()) getter[0] = static_cast<wchar_t>(std::towupper(getter[0]));
        const std::map<wchar_t, std::wstring> words = {
            {L'm', L"this->" + Name()}, {L'e', element}, {L'T', getter}, {L'd', otherwise}};
        std::wstring filled = L"\t";
        for (; *line; ++line) *line == L'$' ? filled += words.at(*++line) : filled += *line;
        return filled + LineEnd;
    }

    std::wstring Reading() const {
        if (isMultiple)
            return Fill(L"for (const auto& child : node->getChildren())") +
                   Fill(isRecord
                            ? L"\tif (child->getName() == L\"$e\") { $m.emplace_back(); "
                              L"$m.back().read(child.get()); }"
                            : L"\tif (child->getName() == L\"$e\") $m.push_back(child->get$T());");
        if (isPointer)
            return Fill(L"if (const slim::XmlNode* child = node->findChild(L\"$e\"))") +
                   Fill(L"{ $m = std::make_unique<struct $e>(); $m->read(child); }");
        if (isRecord)
            return Fill(
                L"if (const slim::XmlNode* child = node->findChild(L\"$e\")) $m.read(child);");
        return Fill(isAttribute
                        ? L"if (const slim::XmlAttribute* value = node->findAttribute(L\"$e\")) "
                          L"$m = value->get$T();"
                        : L"if (const slim::XmlNode* value = node->findChild(L\"$e\")) "
                          L"$m = value->get$T();");
    }

    std::wstring Writing() const {
        if (isMultiple)
            return Fill(
                isRecord ? L"for (const auto& value : $m) value.write(node->addChild(L\"$e\"));"
                         : L"for (const auto& value : $m) node->addChild(L\"$e\")->set$T(value);");
        if (isPointer) return Fill(L"if ($m) $m->write(node->addChild(L\"$e\"));");
        if (isRecord) return Fill(L"$m.write(node->addChild(L\"$e\"));");
        return Fill(isAttribute ? L"if ($m != $d) node->addAttribute(L\"$e\", L\"\")->set$T($m);"
                                : L"if ($m != $d) node->addChild(L\"$e\")->set$T($m);");
    }

    std::wstring element, type, otherwise;
    bool isAttribute, isMultiple, isPointer, isRecord, isInitialised;
};

std::vector<Member> MembersOf(const XmlNode& schema) {
    std::vector<Member> members;
    for (const auto& child : schema.getChildren())
        if (child->getType() == TYPE_ELEMENT) members.emplace_back(*child);
    members.erase(std::remove_if(members.begin(), members.end(),
                                 [](const Member& member) { return !member.IsKnown(); }),
                  members.end());
    return members;
}

std::wstring Constructor(const std::wstring& name, const std::vector<Member>& members) {
    std::wstring text;
    for (const Member& member : members)
        if (member.isInitialised)
            text += (text.empty() ? L"\t" + name + L"() : " : std::wstring(L", ")) + member.Name() +
                    L"(" + member.otherwise + L")";
    return text.empty() ? text : text + L" {}" + LineEnd;
}

std::wstring Declaration(const XmlNode& schema, const std::vector<Member>& members) {
    const std::wstring& name = schema.getName();
    const size_t width = XmlSchema::getNodeMemberTypeWidth(schema) + 1;
    std::wstring text = Separator + L"struct " + name + LineEnd + L"{" + LineEnd +
                        Constructor(name, members) + L"\tvoid read(const slim::XmlNode* node);" +
                        LineEnd + L"\tvoid write(slim::XmlNode* node) const;" + LineEnd + LineEnd;
    for (const Member& member : members) {
        std::wstring type = member.TypeText();
        type.resize(width, L' ');
        text += L"\t" + type + member.Name() + L";" + LineEnd;
    }
    return text + L"};" + LineEnd + LineEnd;
}

std::wstring Routine(const std::wstring& head, const std::wstring& body) {
    return Separator + head + LineEnd + L"{" + LineEnd + body + L"}" + LineEnd + LineEnd;
}

}  // namespace

bool XmlSchema::constructFromXml(const XmlNode& sample) {
    m_schema.clearChild();
    m_schema.addChild(L"xml data schema", TYPE_COMMENT);
    return parseNodeStruct(m_schema, sample);
}

bool XmlSchema::parseNodeStruct(XmlNode& schema, const XmlNode& sample) {
    for (const auto& attribute : sample.getAttributes()) {
        if (schema.findChild(attribute->getName())) continue;
        XmlNode& known = *schema.addChild(attribute->getName());
        known.addAttribute(ATTR_TYPE, guessType(attribute->getString()));
        Mark(known, ATTR_ATTRIBUTE);
    }
    for (const auto& child : sample.getChildren()) {
        if (child->getType() != TYPE_ELEMENT) continue;
        const std::wstring& name = child->getName();
        const bool isLeaf = child->getAttributes().empty() && child->getChildren().empty();
        XmlNode* known = schema.findChild(name);
        if (!known) {
            known = schema.addChild(name);
            if (IsNamedLikeAHolder(&schema, name))
                Mark(*known, ATTR_RECURSIVE);
            else if (isLeaf)
                known->addAttribute(ATTR_TYPE, guessType(child->getString()));
        } else if (IsMarked(*known, ATTR_ATTRIBUTE)) {
            return false;
        }
        if (sample.getChildCount(name) >= 2) Mark(*known, ATTR_MULTIPLE);
        if (!isLeaf && !IsMarked(*known, ATTR_RECURSIVE) && !parseNodeStruct(*known, *child))
            return false;
    }
    return true;
}

std::wstring XmlSchema::guessType(const std::wstring& text) {
    if (text == L"true" || text == L"false") return L"bool";
    if (text.empty()) return L"string";
    const bool isEnclosed = text[0] == L'(';
    int points = 0, signs = 0;
    for (size_t i = isEnclosed; i < text.size(); ++i) {
        if (text[i] == L')' && isEnclosed) break;
        points += text[i] == L'.';
        signs += text[i] == L'-';
        // Only digits, "." and "-" are numeric. So a list of numbers such as "1,2" is a string.
        const bool isNumeric =
            text[i] == L'.' || text[i] == L'-' || (text[i] >= L'0' && text[i] <= L'9');
        if (!isNumeric || points > 1 || signs > 1) return L"string";
    }
    return points ? L"float" : L"int";
}

bool XmlSchema::generateCodeForNode(const XmlNode& schema, std::wstring& declarations,
                                    std::wstring& definitions) {
    if (schema.getType() == TYPE_ELEMENT) {
        const std::vector<Member> members = MembersOf(schema);
        std::wstring reading;
        std::wstring writing =
            L"\tnode->clearChild();" + LineEnd + L"\tnode->clearAttribute();" + LineEnd;
        for (const Member& member : members) {
            reading += member.Reading();
            writing += member.Writing();
        }
        const std::wstring& name = schema.getName();
        // Inserted at the front, since a record must be declared before the records that contain
        // it.
        declarations.insert(0, Declaration(schema, members));
        definitions += Routine(L"void " + name + L"::read(const slim::XmlNode* node)", reading) +
                       Routine(L"void " + name + L"::write(slim::XmlNode* node) const", writing);
    }
    for (const auto& child : schema.getChildren())
        if (!child->getChildren().empty()) generateCodeForNode(*child, declarations, definitions);
    return true;
}

size_t XmlSchema::getNodeMemberTypeWidth(const XmlNode& schema) {
    size_t width = 0;
    for (const Member& member : MembersOf(schema))
        width = std::max(width, member.TypeText().size());
    return width;
}

std::wstring XmlSchema::getSimpleTypeString(const std::wstring& type) {
    return type == L"string" ? L"std::wstring" : type;
}

std::wstring XmlSchema::getTypeDefaultValue(const std::wstring& type) {
    const std::pair<const wchar_t*, const wchar_t*> defaults[] = {
        {L"bool", L"false"}, {L"int", L"0"}, {L"float", L"0.0f"}, {L"string", L"L\"\""}};
    for (const auto& [name, value] : defaults)
        if (type == name) return value;
    return L"deadbeef";
}

std::wstring XmlSchema::getPluralName(const std::wstring& name) {
    if (name.empty()) return name;
    if (EndsWith(name, L"osx")) return name + L"es";
    if (name.size() > 2 && EndsWith(name, L"y") && !EndsWith(name, L"aeiou", 1))
        return name.substr(0, name.size() - 1) + L"ies";
    if (name.size() > 2 && EndsWith(name, L"h") && EndsWith(name, L"sc", 1)) return name + L"es";
    return name + L"s";
}

}  // namespace slim
