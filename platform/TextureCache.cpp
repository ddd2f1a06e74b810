/*
 * Loads picture files as textures and holds on to one for each path. Nothing is removed from the
 * map, so a loaded texture lives as long as the cache. To restore itself, a texture reads its file
 * again through readPicture().
 */
#include "platform/TextureCache.h"

#include <filesystem>
#include <fstream>
#include <iterator>

#include "platform/Flaws.h"

namespace platform {

namespace {

std::optional<Picture> readPicture(const std::string& path) {
    std::error_code ignored;
    // Rules out folders as well as absent files; with the error code, a failed check does not
    // throw.
    if (!std::filesystem::is_regular_file(path, ignored)) return std::nullopt;
    std::ifstream file(path, std::ios::binary);
    const std::vector<char> bytes(std::istreambuf_iterator<char>(file), {});
    return decodePicture(bytes.data(), bytes.size());
}

}  // namespace

TextureCache& TextureCache::shared() {
    static TextureCache cache;
    return cache;
}

std::shared_ptr<Texture> TextureCache::load(const std::string& path) {
    const auto known = textures_.find(path);
    if (known != textures_.end()) return known->second;
    const std::optional<Picture> picture = readPicture(path);
    if (!picture) {
        reportFlaw("there is no picture " + path);
        return nullptr;
    }
    std::shared_ptr<Texture> texture =
        Texture::create(*picture, [path] { return readPicture(path); });
    if (texture) textures_.emplace(path, texture);
    return texture;
}

}  // namespace platform
