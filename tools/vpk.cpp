// Makes animations out of pictures, and the actions of sprites:
//
//     vpk FOLDER
//
// FOLDER/animations.xml lists them. Its names are paths below FOLDER:
//
//     <animations>
//         <animation name="hero/body/mail/walk" layout="5" frames="8" time="800" x="48" y="100"/>
//         <action name="hero/action/walk" frames="8" time="800" front="012" back="210"
//                 width="40" height="90"/>
//     </animations>
//
// The pictures of an animation lie in a folder of its name, as "DIRECTION_FRAME.png". Both numbers
// begin at 0; `layout` decides how many directions there are. x, y is the point of each picture
// that lies at the animation's place; without them, it is the middle.
//
// `front` and `back` of an action list the sprite's layers in their drawing order, as seen from the
// front and from the back. `width` and `height` are the size of the figure.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "engine/sprites/Action.h"
#include "engine/sprites/PAniPack.h"
#include "pfs/xml/CFileReader.h"
#include "platform/Picture.h"
#include "util/StringCover.h"

namespace {

using namespace Vendrake;
namespace fs = std::filesystem;
using XMLIO::CINode;

bool fail(const fs::path& file, const char* problem) {
    std::fprintf(stderr, "%s %s\n", file.c_str(), problem);
    return false;
}

std::string readFile(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

bool save(const PObject& object, const fs::path& path) {
    XBuffer bytes;
    object.SaveToMem(bytes);
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(bytes.constbegin()), std::streamsize(bytes.size()));
    return file.flush() || fail(path, "cannot be written");
}

// The corners of the smallest rectangle around all visible pixels, or of the whole picture if it
// has no alpha.
std::vector<CPOINT> outlineOf(const platform::Picture& picture) {
    if (picture.format != platform::PixelFormat::Rgba8888)
        return {{0, 0}, {picture.width, 0}, {picture.width, picture.height}, {0, picture.height}};
    CRECT seen{picture.width, picture.height, 0, 0};
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x) {
            if (picture.pixels[(size_t(y) * picture.width + x) * 4 + 3] == 0) continue;
            seen = {std::min(seen.left, x), std::min(seen.top, y), std::max(seen.right, x + 1),
                    std::max(seen.bottom, y + 1)};
        }
    }
    return {{seen.left, seen.top},
            {seen.right, seen.top},
            {seen.right, seen.bottom},
            {seen.left, seen.bottom}};
}

bool makeAnimation(const fs::path& path, const CINode& node) {
    PAniPack pack;
    pack.textureFormat = 21;
    pack.drawMode = node.GetIntAttribute(L"blend");
    pack.playTime = node.GetIntAttribute(L"time", 1000);
    pack.parts = 1;
    pack.frames = node.GetIntAttribute(L"frames", 1);
    pack.layout = node.GetIntAttribute(L"layout", 1);
    for (int direction = 0; direction < pack.StoredDirections(); ++direction) {
        for (int frame = 0; frame < pack.frames; ++frame) {
            const std::string name =
                "/" + std::to_string(direction) + "_" + std::to_string(frame) + ".png";
            const std::string file = readFile(path.string() + name);
            const auto picture = platform::decodePicture(file.data(), file.size());
            if (!picture) return fail(path.string() + name, "is no picture");
            const int left = -node.GetIntAttribute(L"x", picture->width / 2);
            const int top = -node.GetIntAttribute(L"y", picture->height / 2);
            const CRECT place{left, top, left + picture->width, top + picture->height};
            pack.box = {std::min(pack.box.left, place.left), std::min(pack.box.top, place.top),
                        std::max(pack.box.right, place.right),
                        std::max(pack.box.bottom, place.bottom)};
            pack.sections.push_back({place, s2ws(name), {0, 0, 1, 1}, outlineOf(*picture)});
        }
    }
    return save(pack, path.string() + ".vpk");
}

bool makeAction(const fs::path& path, const CINode& node) {
    Action action;
    action.duration = node.GetIntAttribute(L"time", 1000);
    action.directions = 0xFF;
    const int frames = node.GetIntAttribute(L"frames", 1);
    for (int frame = 0; frame < frames; ++frame) {
        action.frames.push_back({frame, float(frame) / float(frames), {}});
        for (int direction = DIR_UP; direction <= DIR_UP_LEFT; ++direction) {
            const bool isBack = direction <= DIR_UP_RIGHT || direction == DIR_UP_LEFT;
            std::vector<int> layers;
            for (wchar_t digit : node.Attribute(isBack ? L"back" : L"front")) {
                layers.push_back(digit - L'0');
                action.layers |= 1u << layers.back();
            }
            action.frames.back().SetOrder(direction, layers);
        }
    }
    const int width = node.GetIntAttribute(L"width"), height = node.GetIntAttribute(L"height");
    action.boxes.fill({-width / 2, -height, width / 2, 0});
    return save(action, path.string() + ".act");
}

}  // namespace

int main(int count, char** values) {
    if (count != 2) {
        std::fputs("vpk FOLDER\n", stderr);
        return 2;
    }
    const fs::path folder = values[1];
    const fs::path list = folder / "animations.xml";
    const std::string text = readFile(list);
    XMLIO::CFileReader reader;
    bool isDone = reader.OpenData(text.data(), text.size()) == 0 || fail(list, "is no XML");
    for (const CINode& node : reader.GetRootNode().GetChildren()) {
        const fs::path path = folder / ws2s(node.Attribute(L"name"));
        if (node.Name() == L"animation") isDone &= makeAnimation(path, node);
        if (node.Name() == L"action") isDone &= makeAction(path, node);
    }
    return isDone ? 0 : 1;
}
