#pragma once

#include <string>

// Loads and frees the tables of the game. Other code reads them through the accessors in
// config/item.h and the headers beside it. While a table is not loaded, its accessor returns an
// empty one.
namespace XMLCONFIG {

// Loads all tables but one from the files "dravel.gsp.<namespace>.<record>.xml" in a package
// directory. If a file is missing or broken, its table keeps the records that were read before the
// error. With a `cacheDirectory`, which is a native path, the tables store their records in files
// there if possible; with an empty text, in memory. Returns 0, or -1 when the tables are loaded
// already.
int Initialize(const std::wstring& configDirectory, const std::wstring& cacheDirectory);

// Loads the remaining table, message::cTishiMessage. May run while other threads read the tables.
void InitialAsync();

// Frees all tables. References to their records become invalid.
void Uninitialize();

}  // namespace XMLCONFIG
