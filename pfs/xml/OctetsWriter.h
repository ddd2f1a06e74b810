#pragma once

#include "pfs/xml/CFileReader.h"

namespace XMLIO::OCTETSIO {

// The binary form of a text document.
PFS::CDataBlock WriteOctets(const CINode& root);

}  // namespace XMLIO::OCTETSIO
