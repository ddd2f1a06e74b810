/*
 * Lets the player choose one of up to six beauties, shows her favour and mood, and plays a rest
 * with her. init() fills m_states, and an index into it is also the number of a button;
 * setBeautyInfo() shows the chosen entry. A rest runs from goHanderClick() through the server's
 * reply to sleepReward() and BeginSleepPhase(), and ends when SleepEffectNotify calls
 * OnPlayEffectEnd(). In between, Run() fades the portrait frame by frame for as long as
 * m_restStart has a value. A maxFavour of 0 marks a beauty not yet won, with whom goHanderClick()
 * starts no rest.
 */
#include "game/heroes/troop/CBeautyDlg.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "config/item.h"
#include "config/Numbers.h"
#include "config/task.h"
#include "game/heroes/CSolderGetDlg.h"
#include "game/heroes/equipment/CMainPackDlg.h"
#include "game/home/CConfirm2Dlg.h"
#include "game/home/CMainInterfaceNewDlg.h"
#include "game/home/shared/CItemrewardDlg.h"
#include "game/home/shared/Openers.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/MainRoleDataAdapter.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/CSoundManager.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CIconManager.h"
#include "game/shell/ui/CMessageManager.h"
#include "game/shell/ui/CUIRenderEffect.h"
#include "game/social/CTypeshareDlg.h"
#include "game/stages/CStageInfoDlg.h"
#include "GUI/include/elements/GroupButton.h"
#include "GUI/include/elements/ProgressBar.h"
#include "protocols/Fight.h"
#include "util/MessageText.h"
#include "util/TimeText.h"

using namespace dravel::gsp;

namespace {

constexpr const char* MoodLine = "whorehouse/headback/info";
constexpr const char* Portrait = "whorehouse/headback/head";
constexpr const char* Stage = "whorehouse/headback/texiao";
constexpr const char* PauseText = "whorehouse/headback/time";
constexpr const char* FavourBar = "whorehouse/headback/progress";
constexpr const char* ShareButton = "whorehouse/headback/fenxiang";
constexpr const char* RestButton = "whorehouse/go";

constexpr int64_t Pause = 300'000;  // between two rests, in milliseconds
constexpr double LowFavour = 0.4, HighFavour = 0.8;
constexpr float StrangersFavour = 0.33F;
constexpr int GoodGain = 10;
constexpr int BloodBattleLevel = 20;

enum Message {
    RestsToday = 91,
    FavourGained = 120,
    ToCampaign = 379,
    BuyCostume = 401,
    NotWon = 402,
    TooLittleSilk = 404,
};

CGameUImanager& Ui() {
    return *CGameUImanager::GetInstance();
}

const task::cmeirenconfig* FindRecord(int beautyId) {
    const auto& table = task::GetcmeirenconfigTableInstance();
    return table.hasRecorder(beautyId) ? &table.getRecorder(beautyId) : nullptr;
}

const task::ccosplay* FirstCostume(const task::cmeirenconfig* beauty) {
    const auto& table = task::GetccosplayTableInstance();
    if (!beauty || beauty->skin.empty() || !table.hasRecorder(beauty->skin[0])) return nullptr;
    return &table.getRecorder(beauty->skin[0]);
}

const hero::BeautySkinInfo* FindSkins(int beautyId) {
    const auto found = MainRole().m_mapBeautySkin.find(beautyId);
    return found == MainRole().m_mapBeautySkin.end() ? nullptr : &found->second;
}

bool CanPay(const task::ccosplay& costume) {
    return MainRole().GetItemNumByBaseID(BagTypes::Items, KnownItems::Silk) >= costume.number;
}

bool CountsDoubleToday(const task::cmeirenconfig& beauty) {
    const RoleDetail& role = MainRole().GetRoleDetail();
    return beauty.date == BWLD_UTILS::GetCurrentWeekday(role.serverTime, role.dayHourOffset);
}

int RestsPerDay() {
    return MainRole().GetRoleDetail().vipLevel > 3 ? 3 : 2;
}

float FavourOf(const hero::BeautyState& state) {
    return state.maxFavour == 0 ? StrangersFavour : float(state.favour) / float(state.maxFavour);
}

// Sets the new favour, and returns the gain. A negative code means that the favour bar has become
// full: the next bar has the length -code, and a third of it is filled already.
int ApplyFavourCode(hero::BeautyState& state, int code) {
    // The gain must be taken before the state changes. With favour 25 of 30, code 28 gives a gain
    // of 3; code -60 gives a gain of 5 and leaves favour 20 of 60.
    const int gain = (code < 0 ? state.maxFavour : code) - state.favour;
    // Codes arrive from the server as int8_t, so -code is at most 128 and fits into uint8_t.
    if (code < 0) state.maxFavour = static_cast<uint8_t>(-code);
    state.favour = static_cast<uint8_t>(code < 0 ? -code / 3 : code);
    return gain;
}

// Asks the player a question. A "yes" calls `answer`. When that returns false, the box stays open.
void Ask(const std::wstring& text, int okCaption, const std::function<bool()>& answer) {
    // Holds a copy of `answer`, because the player replies after Ask() has returned, when its
    // argument may be gone.
    const auto ok = [answer](CBoxInfo& box) {
        if (!answer()) box.KeepOpen();
    };
    CMessageManager::GetInstance()->AddConfirmBox(CMessageManager::Proposal, text, ok, {},
                                                  StringCover::getMessageString(okCaption),
                                                  StringCover::getMessageString(NoMessage));
}

// Shows the results of a rest when the effect with the curtain has ended.
class SleepEffectNotify : public CUIEffectNotify {
public:
    void OnEnd(Vendrake::IEffect* effect) override {
        CUIEffectNotify::OnEnd(effect);
        // The dialog may have been closed while the effect ran; then neither the reward nor the
        // gain is shown.
        if (!CBeautyDlg::m_sSingletonDlg) return;
        if (reward.itemId > 0)
            Show(&CItemrewardDlg::InitData, reward.itemKey, reward.itemId, reward.itemNum);
        IfOpen(&CBeautyDlg::OnPlayEffectEnd, gain, beautyId);
    }

    // BeginSleepPhase() fills these in before the effect starts. The reward is a copy, so that it
    // does not depend on the message it came from when the effect ends.
    int beautyId = 0;
    int gain = 0;
    CBeautyDlg::Reward reward;
};

}  // namespace

void CBeautyDlg::OnCreate() {
    CDialog::OnCreate();
    for (const char* name : {MoodLine, Portrait, Stage, PauseText, FavourBar}) Child(name);
    for (int index = 0; index < Buttons; ++index) {
        auto* const button =
            MakeTab(Child<GUI::GroupButton>("whorehouse/role" + std::to_string(index)), index);
        On(button, GUI::GroupButton::EventSelectStateChanged,
           [this, index] { choseRoleHanderClick(index); });
    }
    OnClick(RestButton, &CBeautyDlg::goHanderClick);
    OnClick(ShareButton, &CBeautyDlg::onClickShare);

    On(MainRole().m_eventFrame,
       [this] { Run(MainRole().GetFrameNow(), MainRole().GetFrameTime()); });
    On(MainRole().m_eventDayChange, &CBeautyDlg::MarkWhoCountsDouble);
    On([this](const hero::SSleepWithBeauty& rest) {
        sleepReward(rest.beautyId, rest.favours, rest.reward);
    });
    On<hero::SSendBeautyStatus>(&CBeautyDlg::CheckTodaySleepTimes);
    On<hero::SSkinInfo>(&CBeautyDlg::HandleSkins);
    On<hero::SSkinInfos>(&CBeautyDlg::HandleSkins);
    SendToServer(hero::CEnterBeautyHouse());
}

// Beauties that `states` lacks are added at the end, as not yet won.
void CBeautyDlg::init(const std::vector<BeautyState>& states) {
    m_states.clear();
    // Skips a beauty without a record, one already listed, and those beyond the number of buttons.
    // Because the server's list goes first, the empty entries from the table fill the places
    // behind it: if the server names 3 and 1, and the table yields 1 to 6 in order, the buttons
    // show 3, 1, 2, 4, 5, 6.
    const auto add = [this](const BeautyState& state) {
        const task::cmeirenconfig* record = FindRecord(state.beautyId);
        const auto isHer = [&](const auto& other) { return other.beautyId == state.beautyId; };
        if (!record || m_states.size() == Buttons ||
            std::any_of(m_states.begin(), m_states.end(), isHer))
            return;
        Button(m_states.size())->setText(record->name1);
        m_states.push_back(state);
    };
    for (const BeautyState& state : states) add(state);
    for (const int id : idsOf(task::GetcmeirenconfigTableInstance()))
        add({static_cast<uint8_t>(id), 0, 0});
    MarkWhoCountsDouble();

    static_cast<GUI::GroupButton*>(Button(0))->setSelected(true);
    updateCosButtonStatus();
}

void CBeautyDlg::MarkWhoCountsDouble() {
    // init() admits no beauty without a record, so the result of FindRecord() is used here without
    // a test for null.
    for (size_t i = 0; i < m_states.size(); ++i)
        Button(i, "/shuang")->setVisible(CountsDoubleToday(*FindRecord(m_states[i].beautyId)));
}

GUI::Window* CBeautyDlg::Button(size_t index, const char* part) const {
    return Child("whorehouse/role" + std::to_string(index) + part);
}

const CBeautyDlg::BeautyState* CBeautyDlg::Current() const {
    return m_index >= 0 && m_index < int(m_states.size()) ? &m_states[m_index] : nullptr;
}

const task::cmeirenconfig* CBeautyDlg::CurrentRecord() const {
    return Current() ? FindRecord(Current()->beautyId) : nullptr;
}

int CBeautyDlg::GetSelectedBeautyId() const {
    return Current() ? Current()->beautyId : 0;
}

void CBeautyDlg::choseRoleHanderClick(int index) {
    // The beauty already shown is passed over: setBeautyInfo() would cut short a rest with her and
    // start her voice again.
    if (index == m_index) return;
    setBeautyInfo(index, true);
    updateCosButtonStatus();
}

void CBeautyDlg::setBeautyInfo(int index, bool playVoice) {
    // Drops a rest in progress before the index is tested, so even an index out of range ends it;
    // m_index then keeps its value. m_curtain is cleared because the effect it points to leaves
    // the stage here, and StopChuanglianEffect() must not remove it a second time.
    m_restStart.reset();
    m_curtain = nullptr;
    Ui().RemoveUIEffect(Child(Stage));
    if (index < 0 || index >= int(m_states.size())) return;
    m_index = index;

    const task::cmeirenconfig& record = *CurrentRecord();
    SetPicture(Child(Portrait), CIconManager::GetInstance()->GetRoleBigByID(record.heroid));
    Child(Portrait)->setAlpha(1);
    for (size_t i = 0; i < m_states.size(); ++i) {
        // Ids count from 1 and the list from 0: for id 3, bonus[2] decides whether the mark is
        // shown. An id outside the list leaves its mark as it was.
        const size_t id = m_states[i].beautyId;
        if (id >= 1 && id <= record.bonus.size())
            Button(i, "/lian")->setVisible(record.bonus[id - 1] >= 1);
    }

    const bool won = Current()->maxFavour != 0;
    Child<GUI::ProgressBar>(FavourBar)->setProgress(FavourOf(*Current()));
    Child(MoodLine)->setVisible(won);
    Child(RestButton)->setEnabled(won);
    PlayChuanglianEffect(won);
    if (!won) return;
    ShowMood(playVoice);
    updateCosButtonStatus();
    CheckTodaySleepTimes();
}

// Picks a line by the share of the favour bar that is filled: 9 of 30 is 0.3 and takes keqiu, 27
// of 30 is 0.9 and takes linjin, and 15 of 30 lets chance decide between yiban1 and yiban2.
void CBeautyDlg::ShowMood(bool playVoice) {
    const task::cmeirenconfig& record = *CurrentRecord();
    const auto say = [&](const std::wstring& line, const std::wstring& voice) {
        Say(line, playVoice ? voice : L"");
    };
    const double favour = FavourOf(*Current());
    if (favour <= LowFavour) return say(record.keqiu, record.music3);
    if (favour >= HighFavour) return say(record.linjin, record.music6);
    if (lrand48() % 2 == 0) return say(record.yiban1, record.music1);
    say(record.yiban2, record.music2);
}

void CBeautyDlg::Say(const std::wstring& line, const std::wstring& voice) {
    Child(MoodLine)->setText(line);
    // Comes before the test of `voice`, so that a line without a voice still silences the previous
    // one.
    StopSound(Voice);
    if (!voice.empty()) m_sounds[Voice] = HandleUIPlaySound(voice);
}

void CBeautyDlg::StopSound(Sound sound) {
    CSoundManager* const sounds = CSoundManager::GetInstance();
    if (sounds && m_sounds[sound]) sounds->StopEffect(*m_sounds[sound]);
    // Also done when nothing could be stopped: an empty entry tells FadePortrait() that the sound
    // has yet to be played in this rest.
    m_sounds[sound].reset();
}

void CBeautyDlg::CheckTodaySleepTimes() {
    SetMessage(Child("whorehouse/num"), RestsToday,
               {std::to_wstring(MainRole().m_nBeautyVisits), std::to_wstring(RestsPerDay())});
}

// --- A rest

void CBeautyDlg::goHanderClick() {
    if (!Current() || Current()->maxFavour == 0) return;
    if (MainRole().m_nBeautyVisits >= RestsPerDay()) {
        Show(&CConfirm2Dlg::Init, TopUpSleep);
        return;
    }
    hero::CSleepWithBeauty request;
    request.beautyId = Current()->beautyId;
    SendAndWait<hero::SSleepWithBeauty>(request);
}

void CBeautyDlg::sleepReward(int beautyId, const std::map<uint8_t, int8_t>& favours,
                             const Reward& reward) {
    const auto rested = std::find_if(m_states.begin(), m_states.end(),
                                     [=](const auto& state) { return state.beautyId == beautyId; });
    // Runs before the new favours are applied, so the bar keeps the old value until
    // OnPlayEffectEnd() shows the new one. An unknown beautyId gives an index one past the end,
    // which leaves the selection as it is.
    setBeautyInfo(static_cast<int>(rested - m_states.begin()), false);
    int gain = 0;
    for (BeautyState& state : m_states) {
        const auto code = favours.find(state.beautyId);
        // One rest can change the favour of several beauties. Those not won and those without a
        // code keep theirs, and the gain passed on is that of the beauty rested with.
        if (state.maxFavour == 0 || code == favours.end()) continue;
        const int own = ApplyFavourCode(state, code->second);
        if (state.beautyId == beautyId) gain = own;
    }
    BeginSleepPhase(gain, reward);
}

void CBeautyDlg::BeginSleepPhase(int gain, const Reward& reward) {
    StopChuanglianEffect();
    Child(RestButton)->setEnabled(false);
    Child(ShareButton)->hide();
    Child(MoodLine)->hide();
    m_restStart = MainRole().GetFrameNow();
    for (const Sound sound : {Voice, Start, Finish}) StopSound(sound);

    // Static because the effect is given its address and ends after this function has returned.
    // There is a single one, so a new rest replaces the results of the previous one.
    static SleepEffectNotify notifier;
    notifier.beautyId = GetSelectedBeautyId();
    notifier.gain = gain;
    notifier.reward = reward;
    Ui().AddUIEffect(Child(Stage), L"geffect/ui/chuanglian", false, 0, 0, &notifier);
}

void CBeautyDlg::Run(int now, int /*delta*/) {
    // The subtraction is unsigned so that it stays right when the frame clock wraps: from
    // 2147483600 to -2147483596 it gives 100.
    if (m_restStart) FadePortrait(static_cast<int>(uint32_t(now) - uint32_t(*m_restStart)));
    ShowPause();
}

// The beauty's portrait fades out and in again twice, each time with a sound.
void CBeautyDlg::FadePortrait(int elapsed) {
    static constexpr int Fade = 1000;
    static constexpr struct {
        int gone;  // when the portrait is gone, in milliseconds since the rest began
        Sound sound;
        const char* file;
    } Fades[] = {{4000, Start, "start.mp3"}, {11000, Finish, "end.mp3"}};

    // Starting at Fade limits the alpha to 1. At 3700 ms the distance to 4000 is 300 and the alpha
    // 0.3; at 4000 it is 0; at 6000, more than a second from both moments, it is 1.
    int nearest = Fade;
    for (const auto& [gone, sound, file] : Fades) {
        nearest = std::min(nearest, std::abs(elapsed - gone));
        // The second before the portrait is gone spans many frames; once the entry in m_sounds is
        // set, it keeps the sound from starting again in the next one.
        if (elapsed > gone - Fade && elapsed <= gone && !m_sounds[sound])
            m_sounds[sound] = HandleUIPlaySound(file);
    }
    Child(Portrait)->setAlpha(float(nearest) / Fade);
}

void CBeautyDlg::ShowPause() {
    const int64_t now = MainRole().GetRoleDetail().serverTime;
    // A visit stamped later than the present counts as made now, so that the pause cannot exceed
    // its five minutes.
    const int64_t last = std::min(MainRole().m_nLastBeautyVisit, now);
    const bool over = last < now - Pause;
    // A rest 100 seconds ago leaves 200, shown as 3:20. After exactly 300 seconds the result is 0
    // and the pause still holds; a millisecond later it is over.
    const int seconds = over ? -1 : static_cast<int>((last + Pause - now) / 1000);
    if (!m_pause.Changes(seconds)) return;
    Child(RestButton)->setVisible(over);
    Child(PauseText)->setVisible(!over);
    if (over) return;
    char text[32];
    std::snprintf(text, sizeof text, " %2d:%02d", seconds / 60, seconds % 60);
    Child(PauseText)->setText(text);
}

void CBeautyDlg::OnPlayEffectEnd(int gain, int beautyId) {
    m_restStart.reset();
    ShowTip(FavourGained, {std::to_wstring(gain)});
    // The gain is reported even if another beauty has been chosen meanwhile, but the windows now
    // belong to her and stay as setBeautyInfo() left them.
    if (!Current() || Current()->beautyId != beautyId) return;

    const task::cmeirenconfig& record = *CurrentRecord();
    // On a day that counts double, the gain is halved before it is judged: 18 becomes 9 and falls
    // short of 10, while 10 is enough on another day.
    if ((CountsDoubleToday(record) ? gain / 2 : gain) >= GoodGain)
        Say(record.haoping, record.music5);
    else
        Say(record.chaping, record.music4);
    Child(MoodLine)->show();
    Child(Portrait)->setAlpha(1);
    Child(RestButton)->setEnabled(true);
    Child<GUI::ProgressBar>(FavourBar)->setProgress(FavourOf(*Current()));
    PlayChuanglianEffect(true);
    CheckTodaySleepTimes();
    updateCosButtonStatus();
}

void CBeautyDlg::PlayChuanglianEffect(bool open) {
    StopChuanglianEffect();
    m_curtain = Ui().AddUIEffect(Child(Stage), open ? L"geffect/ui/chuanglianlaikaixunhuan"
                                                    : L"geffect/ui/chuanglianguanbixunhuan");
}

void CBeautyDlg::StopChuanglianEffect() {
    if (m_curtain) Ui().RemoveUIEffect(Child(Stage), m_curtain);
    m_curtain = nullptr;
}

// --- Costumes, and showing them off

void CBeautyDlg::updateCosButtonStatus() {
    const hero::BeautySkinInfo* skins = FindSkins(GetSelectedBeautyId());
    const bool owned = skins && !skins->ownedSkins.empty();
    Child(ShareButton)->setVisible(owned);
    // A beauty with no costumes resets skinId to 0, so that a share does not report the costume of
    // the one chosen before her.
    skinId = owned ? skins->wornSkin : 0;
}

void CBeautyDlg::HandleSkins() {
    updateCosButtonStatus();
    setBeautyInfo(m_index, true);
}

void CBeautyDlg::onClickShare() {
    if (const auto* record = CurrentRecord())
        CTypeshareDlg::Share(CTypeshareDlg::Beauty, record->name1);
}

void CBeautyDlg::sendWbAwards() {
    if (!m_sSingletonDlg) return;
    hero::CShareSkin request;
    request.skinId = skinId;
    SendToServer(request);
}

void CBeautyDlg::onClickBuyCos() {
    const task::cmeirenconfig* record = CurrentRecord();
    if (!record) return;
    if (Current()->maxFavour == 0) {
        const std::wstring& name =
            item::GetcheroconfigTableInstance().getRecorder(record->heroid).name;
        return Ask(StringCover::getMessageString(NotWon, name), ToCampaign, onClickGotoBattle);
    }
    const task::ccosplay* costume = FirstCostume(record);
    if (!costume) return;
    if (!CanPay(*costume))
        return Ask(StringCover::getMessageString(TooLittleSilk), BattleMessage, onClickGotoXueZhan);
    Ask(StringCover::getMessageString(BuyCostume, std::to_wstring(costume->number), costume->name),
        YesMessage, [] {
            IfOpen(&CBeautyDlg::onClickDoBuyCos);
            return true;
        });
}

void CBeautyDlg::onClickDoBuyCos() {
    const task::ccosplay* costume = FirstCostume(CurrentRecord());
    if (!costume || !CanPay(*costume)) return;
    hero::CBuySkin request;
    request.beautyId = Current()->beautyId;
    request.skinId = costume->id;
    SendAndWait(request);
}

void CBeautyDlg::onClickChangeCos() {
    const task::cmeirenconfig* record = CurrentRecord();
    if (!record || record->skin.empty()) return;
    const hero::BeautySkinInfo* skins = FindSkins(record->id);
    hero::CChangeSkin request;
    request.beautyId = Current()->beautyId;
    request.skinId = skins && skins->wornSkin > 0 ? 0 : record->skin[0];
    SendToServer(request);
}

bool CBeautyDlg::onClickGotoXueZhan() {
    if (!MainRoleDataAdapter::IsShieldedState() &&
        MainRole().GetRoleDetail().level < BloodBattleLevel) {
        ShowTip(BloodBattleLockedMessage);
        return false;
    }
    SendAndWait(fight::msg::CEnterBloodBattle());
    return true;
}

bool CBeautyDlg::onClickGotoBattle() {
    CStageInfoDlg::ShowLastStage();
    return CStageInfoDlg::m_sSingletonDlg != nullptr;
}

void CBeautyDlg::onClickGotoBuyHero() {
    Show(&CMainPackDlg::InitData, CMainPackDlg::Shop);
    Show<CSolderGetDlg>();
}

// Two handlers take SSendBeautyStatus: the one here tells the main interface whether a rest is
// left today, and the dialog's own renews its counter. Both read the count from MainRole(), not
// from the message.
std::vector<MessageBinding> BindBeautyMessages() {
    return {Opens<CBeautyDlg, hero::SEnterBeautyHouse, hero::CEnterBeautyHouse>(
                [](const auto& message) { Show(&CBeautyDlg::init, message.beauties); }),
            onMessage<hero::SSendBeautyStatus>([](const auto&) {
                IfOpen(&CMainInterfaceNewDlg::ShowBeautyFree,
                       MainRole().m_nBeautyVisits < RestsPerDay());
            })};
}
