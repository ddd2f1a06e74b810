/*
 * Creates a grid with one byte for each cell, and writes and reads it behind a header with its
 * size and origin.
 */
#include "engine/sprites/PSpriteMaze.h"

namespace Vendrake {
namespace {

constexpr uint32_t Magic = 0x5A414D53;  // "SMAZ"
constexpr uint32_t Version = 2;
constexpr uint32_t CellWidth = 24, CellHeight = 16;

}  // namespace

bool PSpriteMaze::Init(uint32_t columns, uint32_t rows) {
    // For 5 columns and 4 rows, this gives x = 2 * 24 + 12 = 60 and y = 2 * 16 + 8 = 40.
    return Init(columns, rows,
                {int(columns / 2 * CellWidth + CellWidth / 2),
                 int(rows / 2 * CellHeight + CellHeight / 2)});
}

bool PSpriteMaze::Init(uint32_t columns, uint32_t rows, const CPOINT& place) {
    if (columns == 0 || rows == 0) return false;
    origin = place;
    width = columns;
    height = rows;
    cells.assign(size_t(columns) * rows, 0);
    return true;
}

void PSpriteMaze::marshal(XOStream& to) const {
    to(Magic, Version, width, height, origin);
    to.push_byte(cells.data(), cells.size());
}

void PSpriteMaze::unmarshal(const XIStream& from) {
    uint32_t magic = 0, version = 0, columns = 0, rows = 0;
    from(magic, version, columns, rows);
    if (magic != Magic) throw Exception("no sprite maze");
    CPOINT place;
    if (version >= 2) from >> place;
    // Checked before Init() allocates the cells; the 64-bit product cannot overflow.
    if (uint64_t{columns} * rows > from.left()) throw Exception("more cells than bytes");
    // Data before version 2 has no origin and gets the default one. If a side is 0, the maze keeps
    // its former content.
    if (version >= 2 ? Init(columns, rows, place) : Init(columns, rows))
        from.pop_byte(cells.data(), cells.size());
}

}  // namespace Vendrake
