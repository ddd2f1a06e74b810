#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "engine/core/Types.h"

namespace Vendrake {

class Renderer;

enum VKWAR_BACKGROUND_TYPE : int {
    WAR_BACKGROUND_CENTRED = 0,
    WAR_BACKGROUND_COVER = 1  // covers the whole screen
};

// The pictures behind battles. Each has an id.
class WarBackgrounds {
public:
    explicit WarBackgrounds(Renderer& renderer) : renderer_(renderer) {}
    ~WarBackgrounds() { FreeAll(); }

    uint32_t Load(const std::wstring& name);  // 0 when the picture cannot be loaded
    void Free(uint32_t id);
    void FreeAll();
    // False for an unknown id; then no background is shown.
    bool Set(uint32_t id, VKWAR_BACKGROUND_TYPE type);

    void Render(const CPOINT& shake) const;

    float edge = 0;

private:
    struct Background {
        std::wstring name;
        int picture;
        float width;
        float height;
    };

    FRECT PlaceOf(const Background& background) const;

    Renderer& renderer_;
    std::map<uint32_t, Background> backgrounds_;
    uint32_t lastId_ = 0;  // ids are never used again
    uint32_t current_ = 0;
    VKWAR_BACKGROUND_TYPE type_ = WAR_BACKGROUND_CENTRED;
};

}  // namespace Vendrake
