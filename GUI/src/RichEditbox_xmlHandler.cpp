/*
 * Turns a short XML document into components for a rich edit box or a tree item. Each handler
 * parses the whole document in its constructor, and the parser calls back elementStart(), which
 * finds the element in the table Makers, creates a component from the attributes and adds it to
 * the box or item. Text comes from attributes, not from between the tags, and nested elements are
 * added one after another, as no handler keeps track of open ones. The box handler can also
 * remember its text components, so that CheckShied() can filter them after parsing.
 */
#include "GUI/include/RichEditbox_xmlHandler.h"

#include <algorithm>

#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/elements/SpecialTree.h"
#include "GUI/include/FontManager.h"
#include "GUI/include/Logger.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/System.h"

namespace GUI {

namespace {

using Names = RichTextNames;
using Component = RichEditboxComponent::Ptr;

// The element around the others. It creates no component and, unlike an unknown element, is not
// logged as an error.
const String DocumentElement("content");

String textIn(const XMLAttributes& a, const String& name = Names::TextAttribute) {
    return a.getValueAsString(name);
}

// The font named by the attribute wins; without the attribute, the component gets the font of its
// box or tree item.
Font* fontIn(const XMLAttributes& a, Font* otherwise) {
    const String* const name = a.find(Names::FontAttribute);
    return name ? &FontManager::getSingleton().get(*name) : otherwise;
}

// Reads one colour for all four corners. Callers pass the colours to keep when the attribute is
// absent.
ColourRect coloursIn(const XMLAttributes& a, const ColourRect& otherwise) {
    const String* const all = a.find(Names::ColorAttribute);
    return all ? PropertyHelper::stringToColour(*all) : otherwise;
}

// The colours of the text's four corners. Without the attribute TextColor, all corners get the
// element's single colour, or white.
ColourRect cornersIn(const XMLAttributes& a) {
    // If both attributes are present, TextColor wins over the single colour.
    const String* const corners = a.find(Names::TextColor);
    return corners ? PropertyHelper::stringToColourRect(*corners)
                   : coloursIn(a, colour(0xFFFFFFFF));
}

// Takes the names of the attributes, not their values, so that makeButtonImage() can read its
// three pairs of imageset and image in the same way.
RichEditboxButtonImageComponent::Names imageIn(const XMLAttributes& a, const String& imageset,
                                               const String& image) {
    return {textIn(a, imageset), textIn(a, image)};
}

// --- Functions that create the components of the elements

Component makeText(const XMLAttributes& a, Font* font) {
    return std::make_shared<RichEditboxTextComponent>(textIn(a), fontIn(a, font), cornersIn(a));
}

// Needs no font, but has the parameter because all functions in Makers share one signature.
Component makeImage(const XMLAttributes& a, Font*) {
    return std::make_shared<RichEditboxImageComponent>(textIn(a, Names::ImageSetNameAttribute),
                                                       textIn(a, Names::ImageAttribute));
}

Component makeButtonImage(const XMLAttributes& a, Font*) {
    return std::make_shared<RichEditboxButtonImageComponent>(
        imageIn(a, Names::ImageSetNameAttribute, Names::ImageAttribute),
        imageIn(a, Names::HImageSetNameAttribute, Names::HImageAttribute),
        imageIn(a, Names::PImageSetNameAttribute, Names::PImageAttribute),
        a.getValueAsInteger(Names::ObjType));
}

Component makeBreak(const XMLAttributes&, Font*) {
    return std::make_shared<RichEditboxBreakLineComponent>();
}

// Reads just the text and the font, so a colour attribute has no effect on this link.
Component makeLinkText(const XMLAttributes& a, Font* font) {
    return std::make_shared<RichEditboxLinkTextComponent>(textIn(a), fontIn(a, font));
}

Component makeGoTo(const XMLAttributes& a, Font* font) {
    const auto link = std::make_shared<RichEditboxGoToComponent>(textIn(a), fontIn(a, font));
    // Passing the link's own colours as the fallback keeps its default when no colour is given.
    link->setColours(coloursIn(a, link->getColours()));
    // The last value is true if the attribute is missing, since the default 1 equals 1. Any other
    // number, such as 0 or 2, makes it false.
    link->SetTarget(
        {a.getValueAsInteger(Names::MapAttribute), a.getValueAsInteger(Names::XPosAttribute),
         a.getValueAsInteger(Names::YPosAttribute), a.getValueAsInteger(Names::NpcidAttribute),
         a.getValueAsInteger(Names::ChefuAttribute),
         a.getValueAsInteger(Names::GotoDirectlyAttribute, 1) == 1});
    return link;
}

Component makeEmotion(const XMLAttributes& a, Font*) {
    return std::make_shared<RichEditboxEmotionComponent>(a.getValueAsInteger(Names::EmotionID));
}

// The font is that of the box; a font attribute is not read. Without any colour attribute the text
// becomes white through cornersIn(), whereas makeGoTo() would keep the link's own colours.
Component makeTipsLink(const XMLAttributes& a, Font* font) {
    TipsLinkInf object;
    object.roleId = a.getValueAsInt64(Names::ObjRoleID);
    object.type = a.getValueAsInteger(Names::ObjType);
    object.key = a.getValueAsInteger(Names::ObjKey);
    object.baseId = a.getValueAsInteger(Names::ObjBaseID);
    object.shopId = a.getValueAsInt64(Names::ObjShopID);
    object.counter = a.getValueAsInteger(Names::ObjCounterID);
    object.bind = a.getValueAsInteger(Names::ObjBind);
    object.loseEffectTime = a.getValueAsInt64(Names::ObjLoseEffTime);
    const auto link = std::make_shared<RichEditboxTipsLinkComponent>(textIn(a), String(), object);
    link->setFont(font);
    link->setColours(cornersIn(a));
    // Only numbers above 0 underline the link.
    link->setUnderlined(a.getValueAsInteger(Names::ObjEnableUnderline) > 0);
    return link;
}

Component makeNameLink(const XMLAttributes& a, Font* font) {
    const auto link = std::make_shared<RichEditboxNameLinkComponent>(
        a.getValueAsInt64(Names::ObjRoleID), textIn(a, Names::RoleName));
    link->setFont(font);
    // Here the colour attribute holds the number of a colour type, not a colour as in the other
    // elements.
    link->SetNameColorType(a.getValueAsInteger(Names::ColorAttribute));
    return link;
}

// Passes on the family's data and reads no text attribute.
Component makeFamilyRecruit(const XMLAttributes& a, Font* font) {
    FamilyRecruitInf family;
    family.id = a.getValueAsInteger(Names::FamilyID);
    family.name = textIn(a, Names::FamilyName);
    family.leaderId = a.getValueAsInt64(Names::FamilyLeaderID);
    family.leader = textIn(a, Names::FamilyLeader);
    family.rank = a.getValueAsInteger(Names::FamilyRank);
    family.level = a.getValueAsInteger(Names::FamilyLevel);
    family.aim = textIn(a, Names::FamilyAim);
    const auto link = std::make_shared<RichEditboxFamilyRecruitLinkComponent>(family);
    link->setFont(font);
    return link;
}

Component makeHttp(const XMLAttributes& a, Font* font) {
    const auto link = std::make_shared<RichEditboxHttpComponent>(
        textIn(a), textIn(a, Names::HttpAddress), fontIn(a, font));
    link->setColours(coloursIn(a, link->getColours()));
    return link;
}

// The name is a reference, which may be bound even before the string is constructed. A copy would
// depend on the order in which source files initialise their globals.
struct ElementMaker {
    const String& name;
    Component (*make)(const XMLAttributes&, Font*);
};

// Tree items search only the first TreeMakers entries, so text, image and go-to have to stay in
// front. A new element for the box alone belongs after them.
const ElementMaker Makers[] = {
    {Names::TextElement, makeText},         {Names::ImageElement, makeImage},
    {Names::GoToElement, makeGoTo},         {Names::ButtonImageElement, makeButtonImage},
    {Names::BreakElement, makeBreak},       {Names::TextLinkElement, makeLinkText},
    {Names::EmotionElement, makeEmotion},   {Names::TipsLinkElement, makeTipsLink},
    {Names::NameLinkElement, makeNameLink}, {Names::FamilyRecruitElement, makeFamilyRecruit},
    {Names::LinkHttpElement, makeHttp},
};
constexpr size_t TreeMakers = 3;  // tree items know only the first three elements

// Creates the component of an element. Returns null if the element has none.
Component make(const String& element, const XMLAttributes& attributes, Font* font,
               const char* reader, size_t makers = std::size(Makers)) {
    // With 3 makers the search ends after the go-to element, so a break inside a tree item counts
    // as unknown, while the box finds it.
    const auto end = Makers + makers;
    const auto found =
        std::find_if(Makers, end, [&](const ElementMaker& m) { return m.name == element; });
    if (found != end) return found->make(attributes, font);
    // An unknown element is logged and skipped, and parsing goes on with the next one.
    if (element != DocumentElement)
        logLine(Errors, reader, "::elementStart: Unknown element encountered: <", element, ">");
    return nullptr;
}

}  // namespace

// The parser calls elementStart() while this constructor is still running, so the members have to
// be initialised before the body. Afterwards the box already has its components.
RichEditbox_xmlHandler::RichEditbox_xmlHandler(const String& document, RichEditbox& box,
                                               bool filterText)
    : d_box(box), d_filterText(filterText) {
    System::getSingleton().getXMLParser().parseXMLContent(*this, document);
}

void RichEditbox_xmlHandler::elementStart(const String& element, const XMLAttributes& attributes) {
    const Component component =
        make(element, attributes, d_box.getFont(), "RichEditbox_xmlHandler");
    if (!component) return;
    // Only components of the type Text are remembered for the filter. The pointers are shared, so
    // CheckShied() later changes the same components that were given to the box.
    if (d_filterText && component->GetType() == RichEditboxComponent::Text)
        d_textComponents.push_back(std::static_pointer_cast<RichEditboxTextComponent>(component));
    d_box.AddRefreshComponent(component);
}

void RichEditbox_xmlHandler::elementEnd(const String& element) {
    if (element == TextElement)
        logLine(Informative, "Finished creation of TextComponet '", d_box.getName(),
                "' via XML file. ", Logger::address(&d_box));
}

// Filters the texts of all T elements together. The filter has to keep the length of the text,
// because each element gets back the part at its own place.
void RichEditbox_xmlHandler::CheckShied() const {
    // Joins the texts, so that a word split over two elements is seen as a whole.
    String all;
    for (const auto& component : d_textComponents) all += component->getText();
    // A result of 0 leaves the components untouched. Otherwise the parts are cut from the text as
    // the filter left it.
    if (System::getSingleton().CheckShied(all) == 0) return;

    // For "ab" and "cde", a filtered text "a****" gives "a*" from place 0 and "***" from place 2.
    String::size_type start = 0;
    for (const auto& component : d_textComponents) {
        const auto length = component->getText().length();
        // The condition also keeps substr() from starting behind the end of the text, which would
        // throw.
        if (start + length <= all.length()) component->setText(all.substr(start, length));
        start += length;
    }
}

SpecialTreeItem_xmlHandler::SpecialTreeItem_xmlHandler(const String& document,
                                                       SpecialTreeItem& item)
    : d_item(item) {
    System::getSingleton().getXMLParser().parseXMLContent(*this, document);
}

void SpecialTreeItem_xmlHandler::elementStart(const String& element,
                                              const XMLAttributes& attributes) {
    const Component component =
        make(element, attributes, d_item.getFont(), "SpecialTreeItem_xmlHandler", TreeMakers);
    if (!component) return;
    // Only the type Picture may be cast to an image component. The number comes from the id
    // attribute, which makeImage() does not read.
    if (component->GetType() == RichEditboxComponent::Picture)
        static_cast<RichEditboxImageComponent&>(*component)
            .SetNumber(attributes.getValueAsInteger(idAttribute));
    d_item.addChildCompent(component);
}

void SpecialTreeItem_xmlHandler::elementEnd(const String& element) {
    if (element == TextElement)
        logLine(Informative, "Finished creation of TextComponet '", d_item.getText(),
                "' via XML file. ", Logger::address(&d_item));
}

}  // namespace GUI
