#pragma once

#include "game/shell/ui/CSingletonDialog.h"

namespace GUI {
class Image;
}
namespace dravel::gsp::play::explore {
struct SExploreResult;
struct SMainView;
struct SRequestGuWu;
}  // namespace dravel::gsp::play::explore

// The exploration. An opponent whom the role meets comes nearer for three seconds. Then the game
// asks the server to begin the fight.
class CTanxianDlg : public CSingletonDialog<CTanxianDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "tanxian.layout"; }

    void init(const dravel::gsp::play::explore::SMainView& view);
    void OnInspired(const dravel::gsp::play::explore::SRequestGuWu& reply);
    void onGetMonsType(const dravel::gsp::play::explore::SExploreResult& encounter);
    void run(float seconds);

    void OnClickGuwu();
    void OnClickStartTx();
    void OnClickShowresult();

protected:
    void OnCreate() override;

private:
    void ShowInspiration(int count);
    void ShowReward(int place, int itemId);
    void Approach(const GUI::Image* picture, float top);

    GUI::Window* m_person = nullptr;
    bool m_isApproaching = false;
    float m_clock = 0;  // seconds since the opponent appeared
};

// Binds the server's messages that the dialog shows.
std::vector<dravel::gsp::MessageBinding> BindExplorationMessages();
