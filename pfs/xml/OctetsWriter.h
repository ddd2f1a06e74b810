#pragma once

#include "pfs/xml/CFileReader.h"

namespace XMLIO::OCTETSIO {

// Converts a text document to its binary form.
PFS::CDataBlock WriteOctets(const CINode& root);

}  // namespace XMLIO::OCTETSIO
