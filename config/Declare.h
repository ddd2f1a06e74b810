// Declares the records of one list, RECORDS, each with its table's accessor, for example
// dravel::gsp::item::GetcheroconfigTableInstance(). Included once for each list, so without a
// guard.
//
// The list is all there is to say about a record: a field is read from the XML attribute or, for a
// vector, the child element of its name, and the binary form has the fields in the list's order.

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
