// Defines for each record how it is read from XML, and how its binary form is written and read.

#include "config/CConfigManager.h"

// The structs have to be complete before the functions below use their fields.
#define RECORDS "config/Tables.def"
#include "config/Declare.h"
#define RECORDS "config/tips.def"
#include "config/Declare.h"

#define END }

#define RECORD(space, record) \
    void dravel::gsp::space::BeanFromXML(record& bean, const XMLIO::CINode& node) {
// Makes wide text of the field's name: a field named id becomes LoadAttributeValue(node, L"id",
// bean.id). The field's type selects the overload.
#define FIELD(type, name) XMLCONFIG::LoadAttributeValue(node, L## #name, bean.name);
#include "config/Tables.def"
#include "config/tips.def"
#undef RECORD
#undef FIELD
#undef END

// Serves both operators below, so it stays defined between them.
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
// Goes through the same lists as operator<<, so the fields are read in the order in which they
// were written.
#define FIELD(type, name) stream >> bean.name;
#include "config/Tables.def"
#include "config/tips.def"
