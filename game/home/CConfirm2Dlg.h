#pragma once

#include "game/shell/ui/CSingletonDialog.h"

enum EConfirm2DlgEnterType : int {
    TopUpStamina,
    TopUpVigour,
    TopUpSleep,
    TopUpContests,
    TopUpGold,
    TopUpTruce  // tops up the attempts to snatch fragments, not a truce
};

// Offers to top up a supply of the role, such as its stamina.
class CConfirm2Dlg : public CSingletonDialog<CConfirm2Dlg> {
public:
    CConfirm2Dlg();
    GUI::String GetLayoutFileName() const override { return "confirm2.layout"; }

    void Init(EConfirm2DlgEnterType mode);
    // Offers to use an item of this kind. When the bag has none, offers to buy its effect, if it is
    // for sale and the day's limit allows it.
    void InitInfo(int itemId, int bag, int boughtToday, int useMessage, int buyMessage,
                  int limitMessage);
    static int GetMaxBuyCount();  // how many purchases of each kind a day allows

protected:
    void OnCreate() override;

private:
    void ResetToLayout();
    void InitRecoverSleep();
    void InitYuanbaoInfo();
    void OfferPurchase(int itemId, int boughtToday, int message);
    void SetText(const std::wstring& text);

    void HandleConfirm2_queren1BtnClicked();
    void HandleRecoverSleepBtnClicked();
    void HandleConfirm2_querenBtnClicked();

    GUI::Window* m_pTitle = nullptr;
    GUI::Window* m_pAction = nullptr;
    GUI::Window* m_pCancel = nullptr;
    std::vector<std::pair<GUI::Window*, GUI::String>> m_layoutTexts;
    EConfirm2DlgEnterType m_eType = TopUpStamina;
    int m_nItemKey = 0;    // key of the item that the button uses; 0: none
    int m_nBuyItemId = 0;  // id of the item whose effect the button buys; 0: none
    int m_nBag = 0;
};

// Offers to top up gold when the server says that the role has too little.
std::vector<dravel::gsp::MessageBinding> BindConfirmMessages();
