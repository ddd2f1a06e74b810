#pragma once

#include <array>
#include <map>
#include <optional>
#include <vector>

#include "game/home/shared/Texts.h"
#include "game/shell/ui/CSingletonDialog.h"
#include "protocols/Heroes.h"

namespace dravel::gsp::task {
struct cmeirenconfig;
}
namespace Vendrake {
class IEffect;
}

// The beauty house: six companions, each with her favour and her mood. During a rest with one of
// them, an effect with a curtain plays. Then her new favour is shown.
class CBeautyDlg : public CSingletonDialog<CBeautyDlg> {
public:
    using BeautyState = dravel::gsp::hero::BeautyState;
    using Reward = dravel::gsp::item::ShowItemData;

    GUI::String GetLayoutFileName() const override { return "whorehouse.layout"; }

    void init(const std::vector<BeautyState>& states);
    void setBeautyInfo(int index, bool playVoice);
    int GetSelectedBeautyId() const;  // 0 for none
    void updateCosButtonStatus();
    void CheckTodaySleepTimes();
    void onClickShare();
    // Called when a shared post has been published. While this dialog is open, reports the post to
    // the server, with skinId.
    static void sendWbAwards();

    // sleepReward() starts a rest. OnPlayEffectEnd() ends it; setBeautyInfo() ends it early.
    void sleepReward(int beautyId, const std::map<uint8_t, int8_t>& favours, const Reward& reward);
    void BeginSleepPhase(int gain, const Reward& reward);
    void OnPlayEffectEnd(int gain, int beautyId);
    void PlayChuanglianEffect(bool open);
    void StopChuanglianEffect();
    void Run(int now, int delta);

    // The game does not use these: no window of the layout leads to them.
    void onClickBuyCos();
    void onClickChangeCos();
    void onClickDoBuyCos();
    static bool onClickGotoXueZhan();  // requests the blood battle; false if the level is too low
    static bool onClickGotoBattle();   // false when the campaign does not open
    static void onClickGotoBuyHero();

    static inline int skinId = 0;  // id of the costume that the selected beauty wears; 0: none

protected:
    void OnCreate() override;

private:
    static constexpr int Buttons = 6;
    enum Sound { Voice, Start, Finish, SoundCount };

    const BeautyState* Current() const;
    const dravel::gsp::task::cmeirenconfig* CurrentRecord() const;
    GUI::Window* Button(size_t index, const char* part = "") const;
    void MarkWhoCountsDouble();  // marks the beauties whose favour grows twice as fast today
    void ShowMood(bool playVoice);
    void Say(const std::wstring& line, const std::wstring& voice);
    void StopSound(Sound sound);
    void FadePortrait(int elapsed);
    void ShowPause();
    void HandleSkins();
    void choseRoleHanderClick(int index);
    void goHanderClick();

    std::vector<BeautyState> m_states;  // in the order of the buttons
    int m_index = -1;
    Vendrake::IEffect* m_curtain = nullptr;  // the looping effect of the curtain
    std::optional<int> m_restStart;
    std::array<std::optional<unsigned>, SoundCount> m_sounds;
    Watched<int> m_pause;  // seconds left of the pause after the last rest; -1: the pause is over
};

// Opens the house when the server sends the list of beauties, unless the player has gone elsewhere
// since he asked for it.
std::vector<dravel::gsp::MessageBinding> BindBeautyMessages();
