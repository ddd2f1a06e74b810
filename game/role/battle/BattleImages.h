// The battle draws with the engine, but cuts its pictures out of the user interface's imagesets.
// These say where an image lies; they answer nothing when there is no such image.
#pragma once

#include <optional>
#include <string>

struct SImageSource {
    std::wstring file;  // of the imageset's texture
    int left = 0;       // in its pixels
    int top = 0;
    int width = 0;
    int height = 0;
};
using ImageSource = std::optional<SImageSource>;

// Rows for GetHeroFrame. Those from 1 to 7 are the frames of cards, by their colour.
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
ImageSource GetHeroFrame(int row);  // a row that there is not is read as the first
ImageSource GetGUIImage(int picture);
ImageSource GetBigRoleImage(int picture);
ImageSource GetHeroImage(int hero);
ImageSource GetMiddleHeroImage(int hero);  // the one that stands in for a boss
ImageSource GetLinkedImage(int link);      // what a script shows in place of a fighter's own
// The kind holds the colour in its high four bits, and the level in the low ones.
ImageSource GetLittleIcon(int type, int kind);
