#pragma once
// Enters the world with a role. The tables are small, so that the expected results are easy to
// calculate.
#include <gmock/gmock.h>

#include "config/XMLCONFIG.h"
#include "game/role/CMainRoleDataManager.h"
#include "game/shell/CGameApplication.h"
#include "net/Marshal.h"
#include "protocols/Item.h"
#include "tests/pfs/Sandbox.h"

class RoleData : public PFS::Sandbox {
protected:
    RoleData() {
        XMLCONFIG::Uninitialize();  // drops the tables of a game that ran before
        std::string levels;
        for (int level = 1; level <= 40; ++level)
            levels +=
                Record("id='" + std::to_string(level) + "' herolevelexp='" +
                       std::to_string(100 * level) + "' tili='60' canzhan='3' levelexp='200'");
        Table("attr.clevelconfig", levels);
        Table("task.cbasedatacfg",
              Record("id='1' heropurpleoneatt='100' heropurpletwoatt='92' heroblueoneatt='73' "
                     "herobluetwoatt='74' herogreenatt='65' herowhiteatt='50'"));
    }
    ~RoleData() override {
        CMainRoleDataManager::RemoveInstance();
        GetGameApplication()->SetGameState(CGameApplication::StateLogin);
        XMLCONFIG::Uninitialize();
    }

    // Single quotes in `attributes` become double quotes.
    static std::string Record(std::string attributes, const std::string& children = "") {
        std::replace(attributes.begin(), attributes.end(), '\'', '"');
        return "<record " + attributes + ">" + children + "</record>";
    }
    void Table(const std::string& name, const std::string& records) const {
        WriteDisk("dravel.gsp." + name + ".xml", "<table>" + records + "</table>");
    }

    // Call this after all tables are written.
    CMainRoleDataManager& Enter() {
        Mount(L"/config", Native());
        XMLCONFIG::Uninitialize();  // drops tables that are still loaded
        XMLCONFIG::Initialize(L"/config", cacheDirectory);
        CMainRoleDataManager& data = CMainRoleDataManager::NewInstance();
        data.SetRoleDetail(role);
        data.InitRoleDetail();
        GetGameApplication()->SetGameState(CGameApplication::StateWorld);
        return data;
    }

    static dravel::gsp::RoleDetail MakeRole() {
        dravel::gsp::RoleDetail role;
        role.roleId = 1;
        role.level = 10;
        role.camp = 1;
        return role;
    }
    void Put(int bag, int16_t id, int32_t key, int16_t count = 1, ZERU::Octets tips = {}) {
        role.bags[bag].items.push_back({id, key, count, std::move(tips)});
    }
    template <class Data> static ZERU::Octets Packed(const Data& data) {
        ZERU::Marshal::OctetsStream stream;
        stream.writeFields(data);
        return stream;
    }

    dravel::gsp::RoleDetail role = MakeRole();
    std::wstring cacheDirectory;  // files with the tables' records; empty: they stay in memory
};

// Counts how often an event is fired.
class Listener {
public:
    explicit Listener(CBroadcastEvent& event) : m_observer(event.Observe(this, &Listener::Hear)) {}
    int count = 0;

private:
    void Hear() { ++count; }
    CBroadcastEvent::Observer m_observer;
};
