#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/PObject.h"
#include "engine/core/Types.h"

namespace Vendrake {

// The ground that a kind of sprite takes up, in cells of the size of the map's, as a file.
class PSpriteMaze : public PObject {
public:
    // Free cells around an origin, in map pixels; that is the middle of them unless it is given.
    // False when there are none.
    bool Init(uint32_t width, uint32_t height);
    bool Init(uint32_t width, uint32_t height, const CPOINT& origin);

    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;

    CPOINT origin;
    uint32_t width = 0;
    uint32_t height = 0;
    std::vector<uint8_t> cells;  // row by row
};

}  // namespace Vendrake
