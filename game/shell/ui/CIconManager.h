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

// Finds the pictures of items, heroes and skills by their ids. They lie in many imagesets, each of
// which is loaded when its first picture is needed. A cross stands for a missing picture.
//
// Made and destroyed with the user interface.
class CIconManager : public CSingleton<CIconManager> {
public:
    using Skins = std::map<int, dravel::gsp::hero::BeautySkinInfo>;  // by the beauty's id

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
    // `number` counts the heroes of all camps without a gap, from 9000.
    const GUI::Image* GetRoleBigByInd(int number);
    const GUI::Image* GetRoleinbattleByPicID(int number);
    const GUI::Image* GetImageByID(int id);  // in the imageset FindImageSetNameByID(id)
    const GUI::Image* GetSkillIconByID(int id) { return GetImageByID(id); }
    const GUI::Image* GetItemIconByID(int id) { return GetImageByID(id); }
    const GUI::Image* GetBuffIconByID(int id) { return GetImageByID(id); }

    // The following functions with "Path" in their names return the picture as the value of a
    // window's property.
    GUI::String GetImagePathByID(int id);
    GUI::String GetSkillIconPathByID(int id) { return GetImagePathByID(id); }
    GUI::String GetItemIconPathByID(int id) { return GetImagePathByID(id); }
    GUI::String GetPicPathByID(int imageId, int imagesetId);
    static GUI::String GetCosSkinImgPathByCosId(int costume, int skin);
    // Returns the picture of the costume that the hero wears, or that of the item if the hero wears
    // none. `skins`: the costumes of the role's beauties.
    GUI::String GetRealityCosImagePathByID(int heroId, int itemId, const Skins& skins);
    static GUI::String GetTroopImagePathByID(int colour, int level, int type);
    static GUI::String GetTroopImageNameByID(int colour, int level, int type);
    // `packed` holds the colour in its high four bits and the level in the low ones.
    static GUI::String GetTroopImagePathByID(uint8_t packed, int type) {
        return GetTroopImagePathByID(packed >> 4, packed & 15, type);
    }
    static GUI::String GetTroopImageNameByID(uint8_t packed, int type) {
        return GetTroopImageNameByID(packed >> 4, packed & 15, type);
    }

    static GUI::String FindImageSetNameByID(int id);  // empty for an unknown id

private:
    const GUI::Imageset* FindImageSet(const GUI::String& name);

    // Imagesets that could not be loaded; they are not tried again.
    std::set<GUI::String, GUI::String::FastLessCompare> m_setMissing;
};
