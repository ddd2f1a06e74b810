#pragma once

#include <list>
#include <vector>

#include "game/shell/ui/CSingletonDialog.h"
#include "protocols/RoleRecords.h"

// The roles of an account that has several: a tap on one enters the world with it.
class CRoleChooseDlg : public CSingletonDialog<CRoleChooseDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "rolechoose.layout"; }
    void initData(const std::list<dravel::gsp::RoleInfo>& roles);  // the first four are shown

protected:
    void OnCreate() override;

private:
    void HandleRoleChoose_chooseBtnClicked(const GUI::WindowEventArgs& e);

    std::vector<int64_t> m_vecRoleIds;
};
