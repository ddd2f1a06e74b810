#pragma once
// The markup of rich text. Its elements create texts, images, links and line breaks from their
// attributes. Text between the elements is ignored.
//
//     <T t="Take " c="FFFFFFFF"></T><L t="this"></L><B></B>
#include <vector>

#include "GUI/include/elements/RichEditboxComponents.h"
#include "GUI/include/XMLHandler.h"

namespace GUI {

class RichEditbox;
class SpecialTreeItem;

// The names of the elements, and of their attributes.
struct RichTextNames {
    static inline const String TextElement{"T"};
    static inline const String ImageElement{"I"};
    static inline const String ButtonImageElement{"BI"};
    static inline const String BreakElement{"B"};
    static inline const String TextLinkElement{"L"};
    static inline const String GoToElement{"G"};
    static inline const String EmotionElement{"E"};
    static inline const String TipsLinkElement{"P"};
    static inline const String NameLinkElement{"N"};
    static inline const String FamilyRecruitElement{"F"};
    static inline const String LinkHttpElement{"Http"};

    static inline const String TextAttribute{"t"};
    static inline const String ColorAttribute{"c"};
    static inline const String FontAttribute{"f"};
    static inline const String ImageSetNameAttribute{"s"};
    static inline const String ImageAttribute{"i"};
    static inline const String HImageSetNameAttribute{"hs"};
    static inline const String HImageAttribute{"hi"};
    static inline const String PImageSetNameAttribute{"ps"};
    static inline const String PImageAttribute{"pi"};
    static inline const String MapAttribute{"m"};
    static inline const String ChefuAttribute{"j"};
    static inline const String GotoDirectlyAttribute{"goto"};
    static inline const String XPosAttribute{"x"};
    static inline const String YPosAttribute{"y"};
    static inline const String NpcidAttribute{"npcid"};
    static inline const String EmotionID{"e"};
    static inline const String ObjType{"type"};
    static inline const String ObjKey{"key"};
    static inline const String ObjRoleID{"roleid"};
    static inline const String ObjBaseID{"baseid"};
    static inline const String ObjShopID{"shopid"};
    static inline const String ObjCounterID{"counter"};
    static inline const String ObjBind{"bind"};
    static inline const String ObjLoseEffTime{"loseefftime"};
    static inline const String ObjEnableUnderline{"underline"};
    static inline const String TextColor{"TextColor"};
    static inline const String RoleName{"RoleName"};
    static inline const String FamilyID{"id"};
    static inline const String FamilyName{"name"};
    static inline const String FamilyLeaderID{"headID"};
    static inline const String FamilyLeader{"leader"};
    static inline const String FamilyRank{"rank"};
    static inline const String FamilyLevel{"level"};
    static inline const String FamilyAim{"aim"};
    static inline const String HttpAddress{"address"};
};

// The constructor reads a document and adds its components to a rich edit box. Nothing is added if
// the markup is malformed. Reading stops at the first element that fails, for example because of an
// unknown font or imageset.
class RichEditbox_xmlHandler : public XMLHandler, public RichTextNames {
public:
    RichEditbox_xmlHandler(const String& document, RichEditbox& box, bool filterText);

    RichEditbox& getObject() const { return d_box; }

    void elementStart(const String& element, const XMLAttributes& attributes) override;
    void elementEnd(const String& element) override;
    // If the game has set a word filter (d_CheckShiedFunc), passes the texts of all T elements to
    // it together, and takes over what it changes. Works only if the constructor's `filterText` was
    // true.
    void CheckShied() const;

private:
    RichEditbox& d_box;
    bool d_filterText;
    std::vector<std::shared_ptr<RichEditboxTextComponent>> d_textComponents;
};

// Reads the markup of a row in a SpecialTree. Only texts, images and go-to links are allowed there.
// The attribute "id" of an image is passed to the image's SetNumber().
class SpecialTreeItem_xmlHandler : public XMLHandler, public RichTextNames {
public:
    static inline const String& GoToDirectlyAttribute = GotoDirectlyAttribute;
    static inline const String idAttribute{"id"};

    SpecialTreeItem_xmlHandler(const String& document, SpecialTreeItem& item);

    SpecialTreeItem& getObject() const { return d_item; }

    void elementStart(const String& element, const XMLAttributes& attributes) override;
    void elementEnd(const String& element) override;

private:
    SpecialTreeItem& d_item;
};

}  // namespace GUI
