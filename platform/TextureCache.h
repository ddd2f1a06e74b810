// Textures made from picture files in the file system of the phone or computer. Once a file is
// loaded, its path always gives the same texture. GL thread only.
#pragma once

#include <map>
#include <memory>
#include <string>

#include "platform/Texture.h"

namespace platform {

class TextureCache {
public:
    static TextureCache& shared();

    // Null when the picture cannot be loaded; the next call tries again.
    std::shared_ptr<Texture> load(const std::string& path);

private:
    std::map<std::string, std::shared_ptr<Texture>> textures_;
};

}  // namespace platform
