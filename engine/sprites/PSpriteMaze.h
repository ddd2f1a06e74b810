#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/PObject.h"
#include "engine/core/Types.h"

namespace Vendrake {

// A grid of map cells that is stored as a file.
class PSpriteMaze : public PObject {
public:
    // Creates free cells. The origin is in map pixels, and by default the centre of the middle
    // cell. Returns false if the width or height is 0.
    bool Init(uint32_t width, uint32_t height);
    bool Init(uint32_t width, uint32_t height, const CPOINT& origin);

    void marshal(XOStream& to) const override;
    void unmarshal(const XIStream& from) override;

    CPOINT origin;
    uint32_t width = 0;
    uint32_t height = 0;
    std::vector<uint8_t> cells;
};

}  // namespace Vendrake
