// How each record is read from XML, and how it is written and read in its binary form.

#include "config/CConfigManager.h"

#define RECORDS "config/Tables.def"
#include "config/Declare.h"
#define RECORDS "config/tips.def"
#include "config/Declare.h"

namespace {

template <class Value>
void LoadField(const XMLIO::CINode& node, std::wstring_view name, Value& value) {
    XMLCONFIG::LoadAttributeValue(node, name, value);
}

template <class Item>
void LoadField(const XMLIO::CINode& node, std::wstring_view name, std::vector<Item>& list) {
    for (const XMLIO::CINode& child : node.GetChildren())
        if (child.Name() == name) XMLCONFIG::ContainerBeanFromXML(list, child);
}

}  // namespace

#define END }

#define RECORD(space, record) \
    void dravel::gsp::space::BeanFromXML(record& bean, const XMLIO::CINode& node) {
#define FIELD(type, name) LoadField(node, L## #name, bean.name);
#include "config/Tables.def"
#include "config/tips.def"
#undef RECORD
#undef FIELD
#undef END

#define END        \
    return stream; \
    }

#define RECORD(space, record) \
    PFS::CFileStream& dravel::gsp::space::operator<<(PFS::CFileStream& stream, const record& bean) {
#define FIELD(type, name) stream << bean.name;
#include "config/Tables.def"
#include "config/tips.def"
#undef RECORD
#undef FIELD

#define RECORD(space, record) \
    PFS::CFileStream& dravel::gsp::space::operator>>(PFS::CFileStream& stream, record& bean) {
#define FIELD(type, name) stream >> bean.name;
#include "config/Tables.def"
#include "config/tips.def"
