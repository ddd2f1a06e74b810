#include "tests/protocols/Filled.h"

#include "protocols/Attr.h"
#include "protocols/CampWar.h"
#include "protocols/Chips.h"
#include "protocols/Exchange.h"
#include "protocols/Explore.h"
#include "protocols/Fight.h"
#include "protocols/Form.h"
#include "protocols/Friends.h"
#include "protocols/Helper.h"
#include "protocols/Heroes.h"
#include "protocols/Item.h"
#include "protocols/Msg.h"
#include "protocols/Play.h"
#include "protocols/RaidBoss.h"
#include "protocols/Role.h"
#include "protocols/Stage.h"
#include "protocols/Task.h"
#include "protocols/Turntable.h"

namespace dravel::gsp {
namespace {

using All = std::vector<std::unique_ptr<aio::Protocol>>;

template <class... Each> void add(All& all, MessageList<Each...>) {
    (all.push_back(std::make_unique<Each>(filled<Each>())), ...);
}

template <class... Lists> All join(Lists... lists) {
    All all;
    (add(all, lists), ...);
    return all;
}

}  // namespace

All filledMessages() {
    return join(Messages{}, attr::Messages{}, item::Messages{}, exchange::Messages{},
                hero::Messages{}, fight::msg::Messages{}, stage::Messages{}, task::Messages{},
                msg::Messages{}, friends::Messages{}, play::Messages{}, play::turntable::Messages{},
                play::raidboss::Messages{}, play::explore::Messages{}, gm::Messages{},
                helper::msg::Messages{}, form::msg::Messages{}, chips::msg::Messages{},
                campwar::msg::Messages{});
}

}  // namespace dravel::gsp
