#pragma once

#include <string>

// Loads and frees the tables of the game. Other code reads them through the accessors in
// config/item.h and the headers beside it. An accessor returns an empty table while its own one is
// not loaded.
namespace XMLCONFIG {

// Loads all tables but one from the files "dravel.gsp.<namespace>.<record>.xml" in a package
// directory. If a file is missing or broken, its table keeps the records that were read before the
// error. Tables store their records in files of the native cache directory, or in memory when it is
// empty. Returns 0, or -1 when the tables are loaded already.
int Initialize(const std::wstring& configDirectory, const std::wstring& cacheDirectory);

// Loads the remaining table, message::cTishiMessage. May run while other threads read the tables.
void InitialAsync();

// Frees all tables. References to their records become invalid.
void Uninitialize();

}  // namespace XMLCONFIG
