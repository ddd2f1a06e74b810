#pragma once

#include <memory>
#include <vector>

#include "GUI/include/ResourceProvider.h"
#include "platform/Texture.h"

namespace GUI {

// Pictures that have left the screen. Players go to and fro between pages, so what they see again
// soon is there at once, and is neither read nor decoded anew. GL thread only.
class ReleasedPictures {
public:
    // The picture must be as its file made it, and nobody else may draw it.
    void put(const FileVersion& file, std::shared_ptr<platform::Texture> picture);
    // Null when there is none of this file.
    std::shared_ptr<platform::Texture> take(const FileVersion& file);
    // Call it after each frame. Deletes pictures that have waited for long, and the oldest ones if
    // all together take too much memory.
    void removeOld();

private:
    struct Entry {
        FileVersion file;
        std::shared_ptr<platform::Texture> picture;
        int64_t releasedAt;
    };

    std::vector<Entry> d_entries;  // the oldest first
};

}  // namespace GUI
