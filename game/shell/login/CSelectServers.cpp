/*
 * Lists the servers in rows of two, with a separate button for the server selected before. The
 * buttons all lead to Choose(), which looks the name up in the list, passes the server to
 * CLoginDialog and closes this dialog. Servers are identified by name throughout.
 */
#include "game/shell/login/CSelectServers.h"

#include "game/shell/CSoundManager.h"
#include "game/shell/login/CLoginDialog.h"
#include "game/shell/ui/RichText.h"
#include "GUI/include/elements/GroupButton.h"

namespace {

constexpr const char* LastServerButton = "selectserver/imageback/new";

}  // namespace

// A row with two servers. A button without a server is hidden.
class CSelectServers::ServerSelectItemUnit : public PaneItemUnit {
public:
    ServerSelectItemUnit(int row, std::wstring left, std::wstring right)
        : PaneItemUnit(row, "selectserveritem.layout"),
          m_left(std::move(left)),
          m_right(std::move(right)) {}

    void InitSelf() override {
        PaneItemUnit::InitSelf();
        Show("selectserveritem/num1", m_left);
        Show("selectserveritem/num2", m_right);
    }

private:
    // The handler holds its own copy of the name, so it does not depend on the reference passed in
    // here.
    void Show(const GUI::String& button, const std::wstring& name) {
        GUI::Window* window = Child(button);
        SetPlainText(window, name);
        window->setVisible(!name.empty());
        On(window, GUI::GroupButton::EventSelectStateChanged,
           [name] { m_sSingletonDlg->Choose(name); });
    }

    std::wstring m_left;
    std::wstring m_right;
};

CSelectServers::CSelectServers() {
    m_iStyle = 0;
    m_eBGMusic = MusicNone;
}

void CSelectServers::OnCreate() {
    CDialog::OnCreate();
    // The name is read when the button is used, not now, because SetLastSelectServer() is called
    // after the dialog has been created.
    On(Child(LastServerButton), GUI::GroupButton::EventSelectStateChanged,
       [this] { Choose(m_lastServer); });
    m_vecServers = ReadServerList();
    m_pane.SetPane(Child("selectserver/imageback/total"));
    // Five servers make rows 0, 1 and 2. The last row has no right-hand server and gets an empty
    // name, which hides that button.
    for (size_t i = 0; i < m_vecServers.size(); i += 2) {
        const bool hasRight = i + 1 < m_vecServers.size();
        m_pane.AddItemUnit(std::make_unique<ServerSelectItemUnit>(
            static_cast<int>(i / 2), m_vecServers[i].name,
            hasRight ? m_vecServers[i + 1].name : std::wstring()));
    }
}

void CSelectServers::SetLastSelectServer(const std::wstring& name) {
    m_lastServer = name;
    SetPlainText(Child(LastServerButton), name);
}

void CSelectServers::Choose(const std::wstring& name) {
    const ServerUnit* const server = GetServerUnitByName(m_vecServers, name);
    // A name that is not in the list, such as that of a last server since removed, changes nothing
    // and leaves the list open.
    if (!server) return;
    if (auto* login = CLoginDialog::GetSingletonDialogAndShowIt())
        login->SetSelectServerInfo(server->AtFirstPort());
    // Closing comes last, because server points into m_vecServers, which belongs to this dialog.
    OnClose();
}
