#pragma once

#include <cstdint>

#include "game/shell/ui/CSingletonDialog.h"

// Lets the player write a line for the world's chat or a private message. Afterwards, the chat or
// the list of friends opens.
class CTypeinDlg : public CSingletonDialog<CTypeinDlg> {
public:
    enum EEnterType { WorldChat, PrivateMessage };

    GUI::String GetLayoutFileName() const override { return "typein.layout"; }

    // Without this call, the line is for the world's chat.
    void Init(EEnterType type, int64_t target);
    void HandleTypein_case_enterBtnClicked();
    void HandleTypein_case_cancelBtnClicked();

protected:
    void OnCreate() override;
    void DestroyDialog() override;

private:
    bool Send(const std::wstring& text) const;
    void GoBack() const;

    EEnterType m_eType = WorldChat;
    int64_t m_llTarget = 0;
};
