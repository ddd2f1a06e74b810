#include "game/heroes/HeroMessages.h"

#include "game/heroes/CHeroInfoDlg.h"
#include "game/heroes/CHeroXiulianDlg.h"
#include "game/heroes/CSolderGetDlg.h"
#include "game/heroes/CTujianDlg.h"
#include "game/home/shared/Openers.h"
#include "game/home/shared/Screens.h"
#include "protocols/Attr.h"
#include "protocols/Msg.h"
#include "protocols/Role.h"

using namespace dravel::gsp;

namespace {

void OnSummoned(const hero::SSummonHero& message) {
    if (const CHero* hero = MainRole().GetHeroColumn().GetHeroByKey(message.heroKey))
        Show(&CHeroInfoDlg::InitData, hero, CHeroInfoDlg::Summoned, -1);
}

}  // namespace

std::vector<MessageBinding> BindHeroMessages() {
    return {
        Opens<CHeroInfoDlg, hero::SSummonHero, hero::CSummonHero>(OnSummoned),
        onMessage<hero::SSelectHero>(CSolderGetDlg::OnDrawn),
        onMessage<hero::SReplyXiulianResult>(CHeroXiulianDlg::OnResult),
        // Each of the next two messages can be the refusal of a cultivation.
        onMessage<msg::SSendMsgNotify>([](const auto&) { CHeroXiulianDlg::EndRequest(); }),
        onMessage<attr::SYuanbaoNotEnough>([](const auto&) { CHeroXiulianDlg::EndRequest(); }),
        onMessage<SEnterWorld>([](const auto&) { CHeroXiulianDlg::ForgetRequests(); }),
        onMessage<attr::SYuanbaoNotEnough>([](const auto&) { CSolderGetDlg::EndRequest(); }),
        onMessage<SEnterWorld>([](const auto&) { CSolderGetDlg::EndRequest(); }),
        // This takes only the number of free copper draws used today. CMainRoleDataManager takes
        // the times of the next free draws from the same message.
        onMessage<hero::SSendFreeSelectTime>(
            [](const auto& message) { CSolderGetDlg::SetCopperDraws(message.copperDraws); }),
        Opens<CTujianDlg, hero::STuJianHeros, hero::CTuJianHeros>(
            [](const auto& message) { CTujianDlg::RefreshTujianInfoList(message.collected); }),
    };
}
