// The roles of all accounts, in memory.
#pragma once

#include <list>
#include <map>
#include <string>

#include "protocols/Role.h"
#include "protocols/Stage.h"

struct Role {
    dravel::gsp::RoleDetail detail;
    std::list<dravel::gsp::stage::StageInfo> stages;

    dravel::gsp::RoleInfo info() const { return {detail.roleId, detail.roleName, detail.level}; }
};

class Roles {
public:
    // A new account has none, but for "veteran", who has one, and "captain", who has three.
    std::list<Role>& of(const std::string& account);
    // Null when the name is taken or none, or there is no such hero to begin with.
    Role* create(const std::string& account, const std::wstring& name, int heroId);
    bool isFree(const std::wstring& name) const;

private:
    std::map<std::string, std::list<Role>> accounts_;
    int64_t lastId_ = 0;
};
