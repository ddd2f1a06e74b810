#pragma once

#include <string>

// The life of the game's tables, which other code reads through the accessors of config/item.h and
// its neighbours. Before a table is loaded, its accessor gives an empty one.
namespace XMLCONFIG {

// Loads every table but one from the files "dravel.gsp.<namespace>.<record>.xml" of a package
// directory. A table whose file is missing or broken stays as far as it got. Tables keep their
// records in files of the native cache directory, or in memory when it is empty.
// 0, or -1 when the tables stand already.
int Initialize(const std::wstring& configDirectory, const std::wstring& cacheDirectory);

// Loads the remaining table, message::cTishiMessage; may run on another thread than the readers.
void InitialAsync();

// Frees the tables with every record that was handed out.
void Uninitialize();

}  // namespace XMLCONFIG
