#pragma once

#include "game/shell/ui/CSingletonDialog.h"

namespace dravel::gsp {
struct SSettingView;
}

// The settings page: the role's id and camp, the player's settings, and the buttons that lead to
// the platform's pages and back to the login.
class CSettingDlg : public CSingletonDialog<CSettingDlg> {
public:
    CSettingDlg();
    GUI::String GetLayoutFileName() const override { return "setting.layout"; }

    void Init(const dravel::gsp::SSettingView& view);

    // No control of the page calls the next two functions.
    bool HandleSoundVolumnChanged() { return true; }
    void HandleSetting_case_yaoqing_rewardBtnClicked();
    void HandleCreateEffectEnd();  // starts the guide's step on this page, if it is due

protected:
    void OnCreate() override;

private:
    void OfferPlatformPages();
    void PrepareCheckBoxes();

    void HandleCheckBoxClicked();
    void HandleCheckUseHeadImageBoxClicked();
    void HandleSetting_case_yinliang1_noticeBtnClicked();
    void HandleSetting_case_yinliang1_helpBtnClicked();
    void HandleSetting_case_yaoqing_reward1BtnClicked();
    void HandleSetting_case_login1BtnClicked();
    void HandleSetting_case_loginBtnClicked();
};
