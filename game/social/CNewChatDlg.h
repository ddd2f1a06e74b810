#pragma once

#include <vector>

#include "game/shell/ui/CSingletonDialog.h"
#include "protocols/Msg.h"

namespace GUI {
class RichEditbox;
}

// The world's chat. The player is in its channel while the dialog is open.
class CNewChatDlg : public CSingletonDialog<CNewChatDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "chat.layout"; }

    static void AddChatMsgs(const dravel::gsp::msg::SSendChatMsg& news);
    void Refresh();      // adds the lines that the box lacks
    void RefreshChat();  // writes all lines anew
    void HandleSendMsg();

    // The lines that have arrived since the dialog was last opened, oldest first.
    static inline std::vector<dravel::gsp::msg::ChatMsg> m_vecChatMsg;

protected:
    void OnCreate() override;
    void DestroyDialog() override;

private:
    GUI::RichEditbox* m_pHistory = nullptr;
    size_t m_iShown = 0;
};
