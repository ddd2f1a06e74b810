#pragma once

#include <memory>
#include <vector>

#include "GUI/include/ResourceProvider.h"
#include "platform/Texture.h"

namespace GUI {

// Keeps pictures for a while after they have left the screen. When a player soon returns to a page,
// its pictures are usually neither read nor decoded again. GL thread only.
class ReleasedPictures {
public:
    // The picture must not have been changed since it was read from the file, and nobody may draw
    // it until take() returns it.
    void put(const FileVersion& file, std::shared_ptr<platform::Texture> picture);
    // Removes the picture of this file and returns it, or null if there is no usable one.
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
