#pragma once

#include "game/shell/ui/CSingletonDialog.h"

class CItem;

// The card that shows an item or a hero which the role has just got.
class CItemrewardDlg : public CSingletonDialog<CItemrewardDlg> {
public:
    CItemrewardDlg();
    GUI::String GetLayoutFileName() const override { return "itemreward.layout"; }

    void InitData(int key, int baseId, int count);

protected:
    void OnCreate() override;

private:
    void ShowHero(int key);
    void ShowItem(const CItem& item, int count);
    void HandleSureBtnClicked();

    GUI::String m_itemTitle;
};

// Binds the handler of SShowAddItem, a message of the server that opens this dialog.
std::vector<dravel::gsp::MessageBinding> BindRewardMessages();
