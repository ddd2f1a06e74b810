#pragma once

#include "pfs/CFileReader.h"

namespace XMLIO::OCTETSIO {

// A text document in its binary form. The binary form keeps no characters beyond U+FFFF: they
// become two.
PFS::CDataBlock WriteOctets(const CINode& root);

}  // namespace XMLIO::OCTETSIO
