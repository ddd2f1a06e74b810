#pragma once

#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"

class CItem;

// Lists what an item pack holds, above whichever screen shows the pack.
class CShowItemsDlg : public CSingletonDialog<CShowItemsDlg> {
public:
    CShowItemsDlg() {
        m_iStyle = StylePermanent;
        m_bShowDropEffect = false;
    }
    GUI::String GetLayoutFileName() const override { return "showitems.layout"; }

    static void ShowPack(const CItem& pack);  // to be passed to SetPackViewer()
    void initWithItem(const CItem* pack);     // does not keep the pointer
    void HandleCloseBtn() { OnClose(); }

protected:
    void OnCreate() override;

private:
    ItemUnitPane m_list;
};
