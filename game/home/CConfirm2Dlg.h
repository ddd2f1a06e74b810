#pragma once

#include "game/shell/ui/CSingletonDialog.h"

enum EConfirm2DlgEnterType : int {
    TopUpStamina,
    TopUpVigour,
    TopUpSleep,
    TopUpContests,
    TopUpGold,
    TopUpTruce
};

// Offers to top up what the role has run out of, usually with an item or for gold.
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
    // The item that the button uses, and the kind of item whose effect it buys. At least one of
    // them is 0.
    int m_nItemKey = 0;
    int m_nBuyItemId = 0;
    int m_nBag = 0;
};

// Offers to top up when the server says that gold is lacking.
std::vector<dravel::gsp::MessageBinding> BindConfirmMessages();
