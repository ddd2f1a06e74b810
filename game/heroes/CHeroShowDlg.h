#pragma once

#include <cstdint>
#include <list>

#include "game/shell/ui/CSingletonDialog.h"

// Shows nine of the ten heroes that the role has recruited at once, over the card of the tenth.
class CHeroShowDlg : public CSingletonDialog<CHeroShowDlg> {
public:
    CHeroShowDlg() { m_iStyle = 0; }
    GUI::String GetLayoutFileName() const override { return "heronine.layout"; }

    void InitData(const std::list<int32_t>& keys);

protected:
    void OnCreate() override;

private:
    void FillCells();
    void ConfirmHandleClick() { OnClose(); }

    std::list<int32_t> m_shownKeys;
};
