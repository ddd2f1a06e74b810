// Declares the records that the file RECORDS lists, and an accessor for the table of each, such as
// dravel::gsp::item::GetcheroconfigTableInstance(). This file has no include guard, since it is
// included once for each list.
//
// The list contains everything about a record. A field is read from the XML attribute with its
// name, or, if it is a vector, from the child element with its name. In the binary form, the fields
// have the order of the list.

#include <string>
#include <vector>

#include "config/Table.h"

namespace PFS {
class CFileStream;
}
namespace XMLIO {
class CINode;
}

#define RECORD(space, record)                                                   \
    namespace dravel::gsp::space {                                              \
    struct record;                                                              \
    using record##Table = XMLCONFIG::CTable<record>;                            \
    record##Table& Get##record##TableInstance();                                \
    void BeanFromXML(record& bean, const XMLIO::CINode& node);                  \
    PFS::CFileStream& operator<<(PFS::CFileStream& stream, const record& bean); \
    PFS::CFileStream& operator>>(PFS::CFileStream& stream, record& bean);       \
    }                                                                           \
    struct dravel::gsp::space::record {
#define FIELD(type, name) type name{};
#define END \
    }       \
    ;

#include RECORDS

#undef RECORD
#undef FIELD
#undef END
#undef RECORDS
