#include "game/shell/login/CRoleChooseDlg.h"

#include "game/shell/login/CLoginManager.h"
#include "game/shell/ui/RichText.h"
#include "GUI/include/Window.h"
#include "util/MessageText.h"

namespace {

constexpr int NameAndLevelMessage = 390;
constexpr int EnterSeconds = 15;

// The buttons and the texts that describe their roles. The names of all texts begin with the name
// of the first button.
const char* const Buttons[] = {"rolechoose/case/case4/role1", "rolechoose/case/case4/role2",
                               "rolechoose/case/case4/role3", "rolechoose/case/case4/role4"};
const char* const Texts[] = {
    "rolechoose/case/case4/role1/text", "rolechoose/case/case4/role1/text1",
    "rolechoose/case/case4/role1/text2", "rolechoose/case/case4/role1/text3"};

}  // namespace

void CRoleChooseDlg::OnCreate() {
    CDialog::OnCreate();
    for (size_t i = 0; i < std::size(Buttons); ++i) {
        Child(Buttons[i])->setID(i);
        OnClick(Buttons[i], &CRoleChooseDlg::HandleRoleChoose_chooseBtnClicked);
    }
}

void CRoleChooseDlg::initData(const std::list<dravel::gsp::RoleInfo>& roles) {
    m_vecRoleIds.clear();
    // Clears the buttons, which may still show the roles of another account.
    for (size_t i = 0; i < std::size(Buttons); ++i) {
        Child(Buttons[i])->disable();
        Child(Texts[i])->setText("");
        // Without parsing, the escape characters in names would be visible.
        Child(Texts[i])->setTextParsingEnabled(true);
    }
    for (const dravel::gsp::RoleInfo& role : roles) {
        const size_t place = m_vecRoleIds.size();
        if (place == std::size(Buttons)) break;
        m_vecRoleIds.push_back(role.roleId);
        Child(Buttons[place])->enable();
        Child(Texts[place])
            ->setText(StringCover::getMessageString(NameAndLevelMessage, EscapeTags(role.name),
                                                    std::to_wstring(role.level)));
    }
}

void CRoleChooseDlg::HandleRoleChoose_chooseBtnClicked(const GUI::WindowEventArgs& e) {
    const uint32_t place = e.window->getID();
    if (place < m_vecRoleIds.size())
        CLoginManager::GetInstance()->EnterWorldWith(m_vecRoleIds[place], EnterSeconds);
}
