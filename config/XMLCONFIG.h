#pragma once

#include <string>

// Loads and frees the tables of the game. Other code reads them through the accessors in
// config/item.h and the headers beside it. While a table is not loaded, its accessor returns an
// empty one.
namespace XMLCONFIG {

// Loads all tables but one from the files "dravel.gsp.<namespace>.<record>.xml" in
// `configDirectory`, which is a package path. A missing or broken file is no failure; its table
// then lacks records. With a `cacheDirectory`, which is a native path, the tables store their
// records in files there if possible; with an empty text, in memory. Returns 0, or -1 when the
// tables are loaded already.
int Initialize(const std::wstring& configDirectory, const std::wstring& cacheDirectory);

// Loads the remaining table, message::cTishiMessage. May run while other threads read the tables.
void InitialAsync();

// Frees all tables. References to their records become invalid.
void Uninitialize();

}  // namespace XMLCONFIG
