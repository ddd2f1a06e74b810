// Reads the files of sprites: animation packs, actions and mazes. What can be read must be
// complete: no section, link or cell may be missing.
#include "engine/sprites/Action.h"
#include "engine/sprites/PAniPack.h"
#include "engine/sprites/PSpriteMaze.h"

using namespace Vendrake;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    PAniPack pack;
    if (pack.LoadFromMem(data, size) &&
        pack.sections.size() != size_t(pack.StoredDirections()) * pack.frames * pack.parts)
        __builtin_trap();
    Action action;
    if (action.LoadFromMem(data, size) && action.hasLinks &&
        action.links.size() != action.frames.size())
        __builtin_trap();
    PSpriteMaze maze;
    if (maze.LoadFromMem(data, size) && maze.cells.size() != size_t(maze.width) * maze.height)
        __builtin_trap();
    return 0;
}
