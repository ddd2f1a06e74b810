#pragma once

#include <cstdint>

#include "game/shell/ui/CSingletonDialog.h"

// Takes a line for the world's chat or a private message, and leads back to the chat or the
// friends.
class CTypeinDlg : public CSingletonDialog<CTypeinDlg> {
public:
    enum EEnterType { WorldChat, PrivateMessage };

    GUI::String GetLayoutFileName() const override { return "typein.layout"; }

    void Init(EEnterType type, int64_t target);  // without it, the line is for the world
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
