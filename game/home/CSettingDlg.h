#pragma once

#include "game/shell/ui/CSingletonDialog.h"

namespace dravel::gsp {
struct SSettingView;
}

// Who the role is, the player's settings, the platform's pages, and the way back to the login.
class CSettingDlg : public CSingletonDialog<CSettingDlg> {
public:
    CSettingDlg();
    GUI::String GetLayoutFileName() const override { return "setting.layout"; }

    void Init(const dravel::gsp::SSettingView& view);

    // What the page has no control for.
    bool HandleSoundVolumnChanged() { return true; }
    void HandleSetting_case_yaoqing_rewardBtnClicked();
    void HandleCreateEffectEnd();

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
