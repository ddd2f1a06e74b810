/*
 * Declares a dialog that keeps a giver and a receiver between refreshes. InitData() replaces them,
 * and RefreshData() draws whatever they currently yield.
 */
#pragma once

#include "game/home/shared/Kept.h"
#include "game/shell/ui/CSingletonDialog.h"

class CHero;

// Passes one hero's growth on to another.
class CHeroTransferDlg : public CSingletonDialog<CHeroTransferDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "militarytransfer.layout"; }

    void InitData(const CHero* giver, const CHero* receiver);  // null giver: the present one stays
    void RefreshData();

protected:
    void OnCreate() override;

private:
    void ShowGiver(const CHero& giver);
    void ShowReceiver(const CHero& receiver);
    void AskForReceiver();
    void HandleHeadCellClicked();
    void HandleConfirmBtnClicked();
    void HandleCancelBtnClicked();

    // get() can return null, so the confirm step tests it before it uses key().
    Kept<CHero> m_giver;
    Kept<CHero> m_receiver;
};
