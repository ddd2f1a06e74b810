/*
 * Finds out in which texture file, and where in it, a picture of the user interface lies. Callers
 * name a picture by imageset and image, by a row of the frame table, by a picture number, by a
 * hero or by a link. Each way ends in SourceOf(), which asks the icon manager and turns the
 * image's area into whole pixels. Whatever cannot be found on the way becomes an empty result.
 */
#include "game/role/battle/BattleImages.h"

#include "config/item.h"
#include "config/task.h"
#include "game/shell/ui/CIconManager.h"
#include "GUI/include/Image.h"
#include "GUI/include/Imageset.h"
#include "util/StringCover.h"
#include "util/WholeNumber.h"

using namespace dravel::gsp;

namespace {

// GetMiddleHeroImage() adds this to the hero's picture number.
constexpr int MiddlePictures = 10000;

// Row n is entry n - 1, and the functions of FrameRow count on this order: BadgeUp(2) is row 11,
// the entry "faction2up", and Background(2) is row 20, "battleback2". A new entry belongs at the
// end, or the later rows shift.
constexpr struct {
    const wchar_t* imageset;
    const wchar_t* image;
} Frames[] = {
    {L"newbattle11", L"cardbbwhite"},    {L"newbattle11", L"cardbbgreen"},
    {L"newbattle11", L"cardbbblue"},     {L"newbattle11", L"cardbbpurple"},
    {L"newbattle11", L"cardbborange"},   {L"newbattle11", L"cardbbgold"},
    {L"newcardback14", L"cardbbjewel"},  {L"newbattleback0", L"battleback1"},
    {L"newbattle11", L"faction1up"},     {L"newbattle11", L"faction1down"},
    {L"newbattle11", L"faction2up"},     {L"newbattle11", L"faction2down"},
    {L"newbattle11", L"faction3up"},     {L"newbattle11", L"faction3down"},
    {L"newbattle11", L"faction1"},       {L"newbattle11", L"faction2"},
    {L"newbattle11", L"faction3"},       {L"newcardback14", L"bosscard"},
    {L"component15", L"kuang"},          {L"newbattleback1", L"battleback2"},
    {L"newbattleback2", L"battleback3"}, {L"newbattleback3", L"battleback4"},
    {L"newbattleback4", L"battleback5"}, {L"newbattleback5", L"battleback6"},
};

// The icon manager loads the imageset. Its default icon, a cross, stands for a missing image.
template <class Find> ImageSource SourceOf(Find find) {
    // Without an icon manager, `find` is not called and the result is empty.
    CIconManager* const icons = CIconManager::GetInstance();
    const GUI::Image* const image = icons ? find(*icons) : nullptr;
    if (!image || image == icons->getDefaultIcon()) return std::nullopt;
    const GUI::Rect& area = image->getSourceTextureArea();
    return SImageSource{s2ws(image->getImageset()->getTextureFile().c_str()), toWhole(area.d_left),
                        toWhole(area.d_top), toWhole(area.getWidth()), toWhole(area.getHeight())};
}

ImageSource HeroImage(int hero, int firstPicture) {
    // A record whose id is -1 counts as no hero, so its picture number is not used.
    const auto& record = item::GetcheroconfigTableInstance().getRecorder(hero);
    return record.id == -1 ? std::nullopt : GetGUIImage(firstPicture + record.pic);
}

}  // namespace

ImageSource GetGuiImage(const std::wstring& imageset, const std::wstring& image) {
    return SourceOf([&](CIconManager& icons) { return icons.GetImageByPath(imageset, image); });
}

ImageSource GetHeroFrame(int row) {
    const auto& frame = Frames[row >= 1 && row <= int(std::size(Frames)) ? row - 1 : 0];
    return GetGuiImage(frame.imageset, frame.image);
}

ImageSource GetGUIImage(int picture) {
    return SourceOf([=](CIconManager& icons) { return icons.GetRoleMiddleByID(picture); });
}

ImageSource GetBigRoleImage(int picture) {
    return SourceOf([=](CIconManager& icons) { return icons.GetRoleBigByID(picture); });
}

ImageSource GetHeroImage(int hero) {
    return HeroImage(hero, 0);
}

ImageSource GetMiddleHeroImage(int hero) {
    return HeroImage(hero, MiddlePictures);
}

// The picid of a record reads "set:<imageset> image:<image>".
ImageSource GetLinkedImage(int link) {
    const auto& links = task::GetcpiclinkTableInstance();
    if (!links.hasRecorder(link)) return std::nullopt;
    std::vector<std::wstring> words;
    // "set:a image:b" splits into set, a, image and b, so words 1 and 3 are the names. Any other
    // number of words gives no image.
    StringCover::split_string(links.getRecorder(link).picid, {L":", L" "}, words);
    return words.size() == 4 ? GetGuiImage(words[1], words[3]) : std::nullopt;
}

ImageSource GetLittleIcon(int type, int kind) {
    // The cast keeps the low eight bits of `kind`, which hold both the colour and the level.
    const GUI::String name = CIconManager::GetTroopImageNameByID(uint8_t(kind), type);
    if (name.empty()) return std::nullopt;
    return SourceOf(
        [&](CIconManager& icons) { return icons.GetImageByPath("maincontrol21", name); });
}
