#pragma once

#include <map>
#include <set>

#include "game/shell/CSingleton.h"
#include "GUI/include/String.h"

namespace GUI {
class Image;
class Imageset;
}  // namespace GUI
namespace dravel::gsp::hero {
struct BeautySkinInfo;
}

// The pictures of items, heroes and skills by their ids. They lie in many imagesets, each of which
// is loaded when the first of its pictures is asked for. What there is no picture of shows a cross.
//
// Made with the user interface, and gone with it.
class CIconManager : public CSingleton<CIconManager> {
public:
    const GUI::Image* GetImageByPath(const GUI::String& imageset, const GUI::String& image);
    void CreateImageSet(const GUI::String& name);  // throws when there is no such file
    void DestroyImageSet(const GUI::String& name);
    void AddCardImageSet() { CreateImageSet("Card"); }
    void AddTitleImageSet() { CreateImageSet("title"); }
    const GUI::Image* getDefaultIcon();
    const GUI::Image* GetTraceIcon();

    const GUI::Image* GetIconByID(int itemId);
    const GUI::Image* GetRoleHeadByID(int heroId);
    const GUI::Image* GetRoleMiddleByID(int heroId);
    const GUI::Image* GetRoleBigByID(int heroId);
    // Finds the picture by a running number over all camps, from 9000.
    const GUI::Image* GetRoleBigByInd(int number);
    const GUI::Image* GetRoleinbattleByPicID(int number);
    const GUI::Image* GetImageByID(int id);  // of anything
    const GUI::Image* GetSkillIconByID(int id) { return GetImageByID(id); }
    const GUI::Image* GetItemIconByID(int id) { return GetImageByID(id); }
    const GUI::Image* GetBuffIconByID(int id) { return GetImageByID(id); }

    // As the value of a window's property.
    GUI::String GetImagePathByID(int id);
    GUI::String GetSkillIconPathByID(int id) { return GetImagePathByID(id); }
    GUI::String GetItemIconPathByID(int id) { return GetImagePathByID(id); }
    GUI::String GetPicPathByID(int imageId, int imagesetId);
    static GUI::String GetCosSkinImgPathByCosId(int costume, int skin);
    // In the costume that it wears, if it is a beauty of the role; otherwise the item's picture.
    using Skins = std::map<int, dravel::gsp::hero::BeautySkinInfo>;
    GUI::String GetRealityCosImagePathByID(int heroId, int itemId, const Skins& skins);
    static GUI::String GetTroopImagePathByID(int colour, int level, int type);
    static GUI::String GetTroopImageNameByID(int colour, int level, int type);
    // The colour in the high four bits, the level in the low ones.
    static GUI::String GetTroopImagePathByID(uint8_t packed, int type) {
        return GetTroopImagePathByID(packed >> 4, packed & 15, type);
    }
    static GUI::String GetTroopImageNameByID(uint8_t packed, int type) {
        return GetTroopImageNameByID(packed >> 4, packed & 15, type);
    }

    static GUI::String FindImageSetNameByID(int id);  // empty for an id of nothing

private:
    const GUI::Imageset* FindImageSet(const GUI::String& name);

    std::set<GUI::String, GUI::String::FastLessCompare> m_setMissing;  // not looked for again
};
