#pragma once

#include "game/shell/ui/CSingletonDialog.h"
#include "game/social/CMailitem.h"

// The role's mail. m_iEnterWay tells to which screen the dialog leads back.
class CNewEmailDlg : public CSingletonDialog<CNewEmailDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "email.layout"; }

    enum EnterWay { FromElsewhere, FromStage, FromLadder, FromHome };

    // These change the list of letters, whether the dialog is open or not.
    static void AddSysMsgs(const std::list<dravel::gsp::msg::SysMsg>& letters);
    static void DelAllMsg();

    void Refresh() { RefreshAllMsg(); }
    void RefreshAllMsg();
    void DelSysMsg(int index);
    void HandleOnClearall();
    void HandleMsglistOnBack();

    static inline Letters m_vecSysMsg;

protected:
    void OnCreate() override;

private:
    ItemUnitPane m_list;
};
