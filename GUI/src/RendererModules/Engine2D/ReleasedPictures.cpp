/*
 * Holds released pictures in the order of their release, so that a texture of the same file
 * version can take one back. put() marks a picture as idle and take() reverses that. removeOld()
 * limits both the waiting time and the memory.
 */
#include "GUI/src/RendererModules/Engine2D/ReleasedPictures.h"

#include <algorithm>

#include "platform/Clock.h"

namespace GUI {

namespace {

constexpr int64_t MillisecondsToWait = 30'000;
constexpr uint64_t MostBytes = 16 << 20;

// A separate alpha texture adds one byte per pixel, so 256 x 256 pixels add 65,536 bytes.
uint64_t sizeOf(const platform::Texture& picture) {
    const int width = picture.pixelsWide(), height = picture.pixelsHigh();
    const uint64_t alpha = picture.alphaName() ? uint64_t(width) * height : 0;
    return platform::pictureSize(picture.format(), width, height) + alpha;
}

}  // namespace

void ReleasedPictures::put(const FileVersion& file, std::shared_ptr<platform::Texture> picture) {
    if (picture->isMissing()) return;
    picture->setIdle(true);
    d_entries.push_back({file, std::move(picture), platform::Clock::milliseconds()});
}

std::shared_ptr<platform::Texture> ReleasedPictures::take(const FileVersion& file) {
    // A picture without a GL name was lost together with its context.
    const auto found = std::find_if(d_entries.begin(), d_entries.end(), [&](const Entry& entry) {
        return entry.file == file && entry.picture->name() != 0;
    });
    if (found == d_entries.end()) return nullptr;
    const std::shared_ptr<platform::Texture> picture = std::move(found->picture);
    d_entries.erase(found);
    picture->setIdle(false);
    return picture;
}

void ReleasedPictures::removeOld() {
    const int64_t now = platform::Clock::milliseconds();
    uint64_t bytes = 0;
    // Goes from the newest entry to the oldest and adds up the sizes. With 6, 8 and 5 MiB, oldest
    // first, the sums are 5, 13 and 19, so the oldest one exceeds the 16 MiB.
    const auto tooOld = std::find_if(d_entries.rbegin(), d_entries.rend(), [&](const Entry& entry) {
        bytes += sizeOf(*entry.picture);
        return bytes > MostBytes || now - entry.releasedAt >= MillisecondsToWait;
    });
    // base() points just behind the entry that was found, so that entry is erased with all older
    // ones. If none was found, the range is empty.
    d_entries.erase(d_entries.begin(), tooOld.base());
}

}  // namespace GUI
