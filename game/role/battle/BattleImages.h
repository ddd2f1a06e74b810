// The battle draws with the engine, but most of its pictures are parts of the user interface's
// imagesets. These functions tell where an image lies, or return nothing when there is no such
// image.
#pragma once

#include <optional>
#include <string>

struct SImageSource {
    std::wstring file;  // the file of the imageset's texture
    int left = 0;       // pixels of the texture
    int top = 0;
    int width = 0;
    int height = 0;
};
using ImageSource = std::optional<SImageSource>;

// The row numbers of GetHeroFrame(). Rows 1 to 7 are the frames of cards, by colour.
namespace FrameRow {
constexpr int Boss = 18;
constexpr int BossCover = 19;
// clang-format off
constexpr int BadgeUp(int faction) { return 2 * faction + 7; }
constexpr int BadgeDown(int faction) { return 2 * faction + 8; }
constexpr int BadgeNeutral(int faction) { return faction + 14; }
constexpr int Background(int camp) { return camp == 1 ? 8 : camp + 18; }
// clang-format on
}  // namespace FrameRow

ImageSource GetGuiImage(const std::wstring& imageset, const std::wstring& image);
ImageSource GetHeroFrame(int row);  // an unknown row counts as the first
ImageSource GetGUIImage(int picture);
ImageSource GetBigRoleImage(int picture);
ImageSource GetHeroImage(int hero);
ImageSource GetMiddleHeroImage(int hero);  // shown for a boss without a picture
ImageSource GetLinkedImage(int link);      // shown when a script replaces a fighter's picture
// `kind` holds the colour in its high four bits and the level in the low ones.
ImageSource GetLittleIcon(int type, int kind);
