// A layout decides whether a window is shown, what its text is, and whether it can be touched or
// edited. If a dialog sets such a property itself, it has to do so for all rows and all roles;
// MayDiffer lists the exceptions.
#include <gmock/gmock.h>

#include <regex>
#include <set>

#include "GUI/include/elements/RichEditbox.h"
#include "tests/game/AllScreensTest.h"
#include "tests/game/OtherLayouts.h"

namespace {

using Properties = std::map<std::string, std::string>;

// Two sets of different values for the same properties. Each screen of AllScreens() is opened with
// both: first all layouts have the values of one set, then those of the other.
const Properties Dark{{"AlwaysOnTop", "False"}, {"ClippedByParent", "False"},
                      {"Disabled", "True"},     {"MousePassThroughEnabled", "False"},
                      {"ReadOnly", "False"},    {"Selected", "False"},
                      {"Text", "Lorem"},        {"Visible", "False"}};
const Properties Bright{{"AlwaysOnTop", "True"}, {"ClippedByParent", "True"},
                        {"Disabled", "False"},   {"MousePassThroughEnabled", "True"},
                        {"ReadOnly", "True"},    {"Selected", "True"},
                        {"Text", "Ipsum"},       {"Visible", "True"}};

// Properties that a dialog sets only in some cases, for example for some rows. The patterns match
// "screen window property".
constexpr struct {
    const char* pattern;
    const char* why;
} MayDiffer[] = {
    {"addcash addcashitem/back/go .*", "cards"},
    {"battlelose battlereward2/case/(itemname1|case4/back1/button) Text", "advice"},
    {"createcopy createcopyitem/back/go .*", "locked"},
    {"createcopy createcopyitem/back/list/.*", "unfolded"},
    {"suipiannew suipianitem/beas./.*", "missing"},
    {"tianti tiantiitem/back/go1? .*", "bags"},
    {"xuanzedui(yuan|zhang) XuanZeDuiZhangItem/TLFlag AlwaysOnTop", "captain"},
    {"xuanzeduiyuan XuanZeDuiZhangItem/checkbox Selected", "chosen"},
    {"zhenying zhenying/case/image/.*", "phases"},
    {".* MessageTips/Text .*", "time"},
};

// Properties that dialogs have to set to this value, whatever their layouts say.
constexpr struct {
    const char* what;
    const char* value;
} SeenTo[] = {
    {"chat chat/chatcase/case/msglist ReadOnly", "True"},
    {"createcopy createcopyitem/back/list ClippedByParent", "True"},
    {"createcopy createcopyitem/back/list/shengwang Visible", "False"},
    {"createcopylevel createcopylevelitem/back/saodang Visible", "False"},
    {"equip equipitem/level Visible", "False"},
    {"equip equipitem/strong Visible", "True"},
    {"exchange exchange/case/dianshu Text", ""},
    {"juqing juqing/text ReadOnly", "True"},
    {"luckytable luckytable/image MousePassThroughEnabled", "True"},
    {"luckytable luckytable/normal Visible", "True"},
    {"maininterfaceone maininterface/case/top Disabled", "False"},
    {"maininterfaceone maininterface/case/top Visible", "True"},
    {"militarychoose militarychooseitem/level Visible", "False"},
    {"msglist frienditem/back/add Visible", "False"},
    {"msglist msglist/msglistcase/case/friendlist Visible", "True"},
    {"msglist msglist/msglistcase/case/searchid Visible", "True"},
    {"msglist msglist/msglistcase/case/typeid Visible", "True"},
    {"roleinformation roleinformation/case/di AlwaysOnTop", "True"},
    {"roleinformation roleinformation/yuanfenback Visible", "False"},
    {"showitems exchangeitem/buy Visible", "False"},
    {"showitems exchangeitem/item/vip Visible", "False"},
    {"showitems exchangeitem/time Visible", "False"},
    {"stageimageexp stageimageexp/list ClippedByParent", "True"},
    {"stageimageitem createcopylevelitem/list/shengwang Visible", "False"},
    {"stagerewarditem createcopylevelitem/list/exp Visible", "True"},
    {"teamoperation teamoperation/fujiang Visible", "False"},
    {"teamoperation teamoperation/share Visible", "False"},
    {"tianti tianti/share Visible", "False"},
    {"tianti tiantiitem/back/item1/bao Visible", "True"},
    {"tianti tiantiitem/back/num1 Text", ""},
    {"tianti tiantiitem/back/num11 Visible", "True"},
    {"tianti tiantiitem/back/toptext1 Visible", "True"},
    {"tujian tujian/case/helptext Visible", "False"},
    {"whorehouse whorehouse/headback/fenxiang Visible", "False"},
    {"zhenying zhenying/case/image/weikaiqi/flag/choosebutton Visible", "True"},
    {"zhenying zhenying/case/image/weikaiqi/flag/choosefee/feenum Visible", "False"},
    {"zhenying zhenying/case/image/zhandou/zimage/respawn Visible", "False"},
    {"zhenying zhenying/case/image/zhandou/zimage/zhanbao/army ReadOnly", "True"},
    {"zhenying zhenying/case/image/zhandou/zimage/zhanbao/self ReadOnly", "True"},
    {"zhenying zhenying/case/image/zhandou/zimage/zhanbao/zhanbaotext ReadOnly", "True"},
    {"zhenying zhenying/case/name Visible", "True"},
    {"zhenying zhenying/case/up Disabled", "False"},
};

// Gives these properties to every window that can have them, except to the root, which loses them.
std::string WithProperties(std::string layout, const Properties& properties) {
    for (const auto& [name, value] : properties)
        layout = std::regex_replace(
            layout, std::regex("<Property Name=\"" + name + "\" Value=\"[^\"]*\"\\s*/>"), "");
    const std::regex window("<Window Type=\"([^\"]*)\" Name=\"[^\"]*\"\\s*(/?)>");
    std::string changed;
    auto rest = layout.cbegin();
    for (std::sregex_iterator it(layout.begin(), layout.end(), window), end; it != end; ++it) {
        const bool isRoot = changed.empty();
        changed.append(rest, (*it)[2].first).append(">");
        rest = (*it)[0].second;
        for (const auto& [name, value] : properties)
            if (!isRoot && HasProperty((*it)[1], name))
                changed += "<Property Name=\"" + name + "\" Value=\"" + value + "\"/>";
        if ((*it)[2].length() > 0) changed += "</Window>";
    }
    return changed.append(rest, layout.cend());
}

std::string ValueOf(const GUI::Window& window, const std::string& property) {
    if (property == "Visible") return window.isVisible(true) ? "True" : "False";
    if (property == "Disabled") return window.isDisabled(true) ? "True" : "False";
    return window.getProperty(property).c_str();
}

// Removes the row's number, with which the name of a window in a list begins.
std::string WithoutRow(std::string what) {
    const size_t name = what.find(' ') + 1;
    return what.erase(name, what.find_first_not_of("0123456789", name) - name);
}

class OtherLayoutsTest : public AllScreensTest {
protected:
    using Seen = std::map<std::string, std::string>;  // values by "screen window property"

    void Look(const std::string& screen, const GUI::Window& window, Seen& seen) {
        for (const auto& [property, value] : Dark)
            if (window.isPropertyPresent(property))
                seen[screen + " " + window.getName().c_str() + " " + property] =
                    ValueOf(window, property);
        for (const GUI::Window* child : window.getChildren()) Look(screen, *child, seen);
    }

    // Gives these properties to the windows of all layouts. Then enters anew for each screen, opens
    // it, and reads all windows after the server's answer.
    Seen LookAtAll(const std::string& role, const Properties& properties) {
        const OtherLayouts layouts([&](OtherLayouts::Texts& texts) {
            for (auto& [file, text] : texts) text = WithProperties(text, properties);
        });
        Seen seen;
        for (const Screen& screen : AllScreens()) {
            Enter(role);
            layouts.use();
            screen.close();
            screen.open();
            Wait(600);
            Look(screen.layout, *GUI::System::getSingleton().getGUISheet(), seen);
            OtherLayouts::useOurs();
        }
        return seen;
    }
};

TEST_F(OtherLayoutsTest, AllRowsAndRolesGetWhatADialogSeesTo) {
    // Keys: "screen window property", where the window's name lacks its row's number.
    std::map<std::string, std::set<std::string>> values;
    std::map<std::string, std::set<bool>> isSeenTo;
    for (const char* role : {"veteran", "master"}) {
        const Seen dark = LookAtAll(role, Dark);
        const Seen bright = LookAtAll(role, Bright);
        for (const auto& [what, value] : dark) {
            const auto other = bright.find(what);
            if (other == bright.end()) continue;
            const std::string kind = WithoutRow(what);
            const std::string property = what.substr(what.rfind(' ') + 1);
            isSeenTo[kind].insert(value != Dark.at(property) ||
                                  other->second != Bright.at(property));
            values[kind].insert({value, other->second});
        }
    }

    const auto mayDiffer = [](const std::string& what) {
        return std::any_of(std::begin(MayDiffer), std::end(MayDiffer), [&](const auto& known) {
            return std::regex_match(what, std::regex(known.pattern));
        });
    };
    for (const auto& [what, answers] : isSeenTo)
        EXPECT_TRUE(answers.size() == 1 || mayDiffer(what)) << what;
    for (const auto& [what, value] : SeenTo)
        EXPECT_THAT(values[what], testing::ElementsAre(value)) << what;
}

}  // namespace
