#pragma once

#include "game/shell/ui/ItemUnitPane.h"

namespace dravel::gsp::campwar {
struct CampRankInfo;
struct RoleRankInfo;
}  // namespace dravel::gsp::campwar
namespace dravel::gsp::game {
struct chuodongduihuan;
}

// A row of the camp war's rankings: a camp with its leader, or a role.
class CZhenyingRankitemUnit : public PaneItemUnit {
public:
    CZhenyingRankitemUnit(int64_t index, const dravel::gsp::campwar::CampRankInfo& camp);
    CZhenyingRankitemUnit(int64_t index, const dravel::gsp::campwar::RoleRankInfo& role);

private:
    CZhenyingRankitemUnit(int64_t index, const dravel::gsp::campwar::RoleRankInfo& role,
                          const std::wstring& title, bool isCamp);

    void ShowRank(int rank);
    void ShowHero(int heroId);
};

// A row of the exchange: an item that costs points of the camp war.
class CZhenyingRwarditemUnit : public PaneItemUnit {
public:
    CZhenyingRwarditemUnit(int64_t index, const dravel::gsp::game::chuodongduihuan& offer);
};
