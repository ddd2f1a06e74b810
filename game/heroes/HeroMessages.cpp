#include "game/heroes/HeroMessages.h"

#include "game/heroes/CHeroInfoDlg.h"
#include "game/heroes/CSolderGetDlg.h"
#include "game/heroes/CTujianDlg.h"
#include "game/home/shared/Openers.h"
#include "game/home/shared/Screens.h"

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
        // The role's data has taken the times.
        onMessage<hero::SSendFreeSelectTime>(
            [](const auto& message) { CSolderGetDlg::SetCopperDraws(message.copperDraws); }),
        Opens<CTujianDlg, hero::STuJianHeros, hero::CTuJianHeros>(
            [](const auto& message) { CTujianDlg::RefreshTujianInfoList(message.collected); }),
    };
}
