/*
 * Turns the ids of items, heroes, skills and troops into pictures, or into the text by which a
 * window property names a picture. The lookups by id work out an imageset name and a picture name
 * and pass both to GetImageByPath(), which gets the imageset from FindImageSet(), loading it on
 * first use. If either is missing, the result is the cross from "component", an imageset that must
 * be loaded beforehand. Costume paths and troop names are only text, so no imageset is loaded for
 * them.
 */
#include "game/shell/ui/CIconManager.h"

#include <algorithm>

#include "config/task.h"
#include "GUI/include/Image.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/PropertyHelper.h"
#include "platform/Flaws.h"
#include "platform/Guard.h"
#include "protocols/Heroes.h"

namespace {

constexpr int FirstHero = 9000;
constexpr int countryHeroNum = 8;

GUI::String Number(int value) {
    return std::to_string(value);
}

// Returns the id of the hero with this running number. Ids are 9101 to 9108 in the first camp, 9201
// to 9208 in the second.
int HeroOf(int runningNumber) {
    const int index = runningNumber - FirstHero;
    // Eight heroes form a block, and each block starts a new hundred. For 9013 the index is 13: 13
    // / 8 adds 100, 13 % 8 adds 5, and the id is 9206.
    return index / countryHeroNum * 100 + index % countryHeroNum + FirstHero + 101;
}

}  // namespace

// --- Pictures by name

const GUI::Imageset* CIconManager::FindImageSet(const GUI::String& name) {
    const auto& imagesets = GUI::ImagesetManager::getSingleton();
    const GUI::Imageset* const found = imagesets.find(name);
    if (found || name.empty() || m_setMissing.count(name)) return found;
    // CreateImageSet() throws for a file that does not exist. The second find() below decides
    // whether loading worked, so the imageset must be registered under the same name as its file,
    // without the extension.
    platform::guarded("an imageset", [&] { CreateImageSet(name); });
    const GUI::Imageset* const created = imagesets.find(name);
    // Without this entry, every request for a picture of this imageset would try to load the file
    // again.
    if (!created) m_setMissing.insert(name);
    return created;
}

const GUI::Image* CIconManager::GetImageByPath(const GUI::String& imageset,
                                               const GUI::String& image) {
    const GUI::Imageset* const images = FindImageSet(imageset);
    const GUI::Image* const found = images ? images->findImage(image) : nullptr;
    if (found) return found;
    // An empty name means that the id belongs to no known range, so the cross is returned without
    // a report.
    if (!imageset.empty())
        platform::reportFlaw(("there is no image " + image + " in " + imageset).c_str());
    return getDefaultIcon();
}

void CIconManager::CreateImageSet(const GUI::String& name) {
    GUI::ImagesetManager::getSingleton().create(name + ".imageset");
}

void CIconManager::DestroyImageSet(const GUI::String& name) {
    GUI::ImagesetManager::getSingleton().retire(name);
}

const GUI::Image* CIconManager::getDefaultIcon() {
    // Bypasses FindImageSet(), so nothing here loads "component" on demand.
    return &GUI::ImagesetManager::getSingleton().get("component").getImage("Wrong");
}

const GUI::Image* CIconManager::GetTraceIcon() {
    return &GUI::ImagesetManager::getSingleton().get("component").getImage("CheckboxMark");
}

// --- Pictures by the game's ids

const GUI::Image* CIconManager::GetIconByID(int itemId) {
    return GetImageByPath(itemId < 1337 ? "newicon0" : "newicon1", Number(itemId));
}

const GUI::Image* CIconManager::GetRoleHeadByID(int heroId) {
    return GetImageByPath("rolehead", Number(heroId));
}

const GUI::Image* CIconManager::GetRoleMiddleByID(int heroId) {
    // Two camps share a sheet: 9101 to 9208 lie in sheet 0, and 9301 to 9408 in sheet 1.
    const int sheet = heroId < 9301 ? 0 : heroId <= 9500 ? 1 : heroId <= 9700 ? 2 : 3;
    return GetImageByPath("roleinbattle" + Number(sheet), Number(heroId));
}

const GUI::Image* CIconManager::GetRoleBigByID(int heroId) {
    const int index = heroId - FirstHero;
    // Each hero has a sheet of its own, numbered without gaps across the camps. 9101 gives 8 + 1 -
    // 9 = 0, 9108 gives 7, and 9201 gives 16 + 1 - 9 = 8.
    const int sheet = index / 100 * countryHeroNum + index % 100 - countryHeroNum - 1;
    return GetImageByPath("roleandmonster" + Number(sheet), Number(heroId));
}

const GUI::Image* CIconManager::GetRoleBigByInd(int number) {
    return GetRoleBigByID(HeroOf(number));
}

const GUI::Image* CIconManager::GetRoleinbattleByPicID(int picture) {
    // Sixteen running numbers, or two camps, share a sheet, as in GetRoleMiddleByID(). 9015 gives
    // sheet 0 and 9016 gives sheet 1; numbers beyond the last sheet stay at 3.
    const int sheet = std::clamp((picture - FirstHero) / (2 * countryHeroNum), 0, 3);
    return GetImageByPath("roleinbattle" + Number(sheet), Number(HeroOf(picture)));
}

const GUI::Image* CIconManager::GetImageByID(int id) {
    return GetImageByPath(FindImageSetNameByID(id), Number(id));
}

GUI::String CIconManager::FindImageSetNameByID(int id) {
    static constexpr struct {
        int first, last;
        const char* name;
        int origin, perImageset;
    } Ranges[] = {{1, 899, "SkillIcon", 1, 64},
                  {900, 999, "Buffer", 900, 100},
                  {1000, 8999, "itemicon", 1000, 4},
                  {9000, 9999, "roleandmonster", 9000, 1},
                  {19000, 19999, "roleandmonster", 19001, 1},
                  {30000, 30099, "RightTopRole", 30000, 64},
                  {30100, 30199, "Servent", 30100, 49},
                  {30200, 30999, "RightTopPet", 30200, 64},
                  {31000, 31009, "RoleDlgHead", 31000, 10},
                  {32000, 32999, "SellPetIcon", 32000, 144}};
    // The ranges do not overlap, so their order does not matter. Id 130 lies in the first one:
    // (130 - 1) / 64 = 2 gives "SkillIcon2".
    for (const auto& range : Ranges)
        if (id >= range.first && id <= range.last)
            return range.name + Number((id - range.origin) / range.perImageset);
    return {};
}

// --- Pictures as values of window properties

GUI::String CIconManager::GetImagePathByID(int id) {
    return GUI::PropertyHelper::imageToString(GetImageByID(id));
}

GUI::String CIconManager::GetPicPathByID(int imageId, int imagesetId) {
    // One id chooses the imageset and the other names the picture, so a picture's number may lie
    // outside the range of its imageset.
    return GUI::PropertyHelper::imageToString(
        GetImageByPath(FindImageSetNameByID(imagesetId), Number(imageId)));
}

GUI::String CIconManager::GetCosSkinImgPathByCosId(int costume, int skin) {
    const auto& record = dravel::gsp::task::GetccosplayTableInstance().getRecorder(costume);
    switch (skin) {
        case 1:
            return record.secondpic;
        case 2:
            return record.thirdpic;
        case 3:
            return record.fourthpic;
        default:
            return record.firstpic;
    }
}

GUI::String CIconManager::GetRealityCosImagePathByID(int heroId, int itemId, const Skins& skins) {
    const auto& beauties = dravel::gsp::task::GetcmeirenconfigTableInstance();
    // The search stops at the first id without a record, so the ids in the table must run from 1
    // without a gap.
    for (int id = 1; beauties.getRecorder(id).id != -1; ++id) {
        const auto& beauty = beauties.getRecorder(id);
        if (beauty.heroid != heroId && beauty.heroid1 != heroId) continue;
        const auto owned = skins.find(id);
        // The first beauty that matches the hero decides. If she is not owned or wears no skin,
        // later records are not tried and the item's picture is used.
        if (owned == skins.end() || owned->second.wornSkin < 1 || owned->second.ownedSkins.empty())
            break;
        return GetCosSkinImgPathByCosId(id, owned->second.wornSkin);
    }
    return GetImagePathByID(itemId);
}

// Colours count from 1; 0 is an empty place. The names of type 1 have no prefix, and its levels
// above 4 share the picture of level 4.
GUI::String CIconManager::GetTroopImageNameByID(int colour, int level, int type) {
    static constexpr const char* Types[] = {"", "wu", "equip", "ma"};
    static constexpr const char* Colours[] = {"bai", "lv", "lan", "zi", "cheng", "jin", "jewel"};
    if (type < 1 || type > 4 || colour < 0 || colour > 7) return {};
    const GUI::String name = Types[type - 1];
    // An empty place of type 1 gives an empty name, just like arguments out of range; type 3 gives
    // "equipempty".
    if (colour == 0) return type == 1 ? name : name + "empty";
    // Colour 3 and level 6 give "lan4" for type 1, but "wulan6" for type 2.
    return name + Colours[colour - 1] + Number(type == 1 ? std::min(level, 4) : level);
}

GUI::String CIconManager::GetTroopImagePathByID(int colour, int level, int type) {
    const GUI::String name = GetTroopImageNameByID(colour, level, type);
    // An empty name stays empty, so that the property does not get a path without a picture.
    return name.empty() ? name : "set:maincontrol21 image:" + name;
}
