#pragma once

#include "game/shell/ui/CSingletonDialog.h"

namespace GUI {
class ItemCell;
}
namespace dravel::gsp::campwar::msg {
struct SChangeCamp;
}

// Asks the server to move the role to another camp. The choice is kept in the role's data. Nothing
// opens the dialog.
class CZhenyingFightChooseDlg : public CSingletonDialog<CZhenyingFightChooseDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "zhenyingchoosenew.layout"; }

    static void TakeAnswer(const dravel::gsp::campwar::msg::SChangeCamp& answer);
    // Called when the role has moved to the new camp. Goes back to the camp war's dialog.
    void RefreshCamp(const dravel::gsp::campwar::msg::SChangeCamp& answer);

protected:
    void OnCreate() override;

private:
    GUI::ItemCell* CellOf(int camp) const;  // null if the layout lacks it
    void CreateCell(int camp);
    void Select(int camp);
    void ShowReward(int markedCamp);
    void HandleCampClicked(int camp);
    void HandleOkBtnClicked();
    void HandleQuitBtnClicked();
};
