#include "config/XMLCONFIG.h"

#include <atomic>

#include "config/CConfigManager.h"

#define RECORDS "config/Tables.def"
#include "config/Declare.h"
#define RECORDS "config/tips.def"
#include "config/Declare.h"

// From here on, FIELD and END expand to nothing. So including a list expands only its RECORDs, one
// for each table.
#define FIELD(type, name)
#define END

namespace XMLCONFIG {
namespace {

// The tables that Initialize() loads.
struct TableInstances0 {
    explicit TableInstances0(CConfigManager& owner) : manager(owner) {
#define RECORD(space, record) \
    manager.MakeTableValues(L"dravel.gsp." #space "." #record, space##_##record);
#include "config/Tables.def"
#undef RECORD
    }

    CConfigManager& manager;
#define RECORD(space, record) \
    CTableImplement<dravel::gsp::space::record> space##_##record{manager, #space "." #record};
#include "config/Tables.def"
#undef RECORD
};

using TipTable = CTableImplement<dravel::gsp::message::cTishiMessage>;

std::unique_ptr<CConfigManager> g_manager;
std::atomic<TableInstances0*> g_tableinstancesinstance0;
std::atomic<TipTable*> g_tableinstancesinstance1;

// The empty table that an accessor returns while the real one is not loaded.
template <class Record> CTable<Record>& EmptyTable() {
    static CTableImplement<Record> empty;
    return empty;
}

template <class Record> CTable<Record>& TableOf(CTableImplement<Record> TableInstances0::*table) {
    TableInstances0* loaded = g_tableinstancesinstance0.load(std::memory_order_acquire);
    return loaded ? loaded->*table : EmptyTable<Record>();
}

void InitializeTableInstances0(CConfigManager& manager) {
    g_tableinstancesinstance0 = new TableInstances0(manager);
}

// Publishes the table only after it is filled, since other threads may read it at any time.
void InitializeTableInstances1(CConfigManager& manager) {
    auto tips = std::make_unique<TipTable>(manager);
    manager.MakeTableValues(L"dravel.gsp.message.cTishiMessage", *tips);
    g_tableinstancesinstance1 = tips.release();
}

void UninitializeTableInstances0() {
    delete g_tableinstancesinstance0.exchange(nullptr);
}

void UninitializeTableInstances1() {
    delete g_tableinstancesinstance1.exchange(nullptr);
}

}  // namespace

int Initialize(const std::wstring& configDirectory, const std::wstring& cacheDirectory) {
    if (g_manager) return -1;
    auto manager = std::make_unique<CConfigManager>(configDirectory);
    manager->SetCachePath(cacheDirectory);
    InitializeTableInstances0(*manager);
    g_manager = std::move(manager);
    return 0;
}

void InitialAsync() {
    if (g_manager && !g_tableinstancesinstance1) InitializeTableInstances1(*g_manager);
}

void Uninitialize() {
    UninitializeTableInstances0();
    UninitializeTableInstances1();
    g_manager.reset();
}

}  // namespace XMLCONFIG

#define RECORD(space, record)                                                             \
    dravel::gsp::space::record##Table& dravel::gsp::space::Get##record##TableInstance() { \
        return XMLCONFIG::TableOf(&XMLCONFIG::TableInstances0::space##_##record);         \
    }
#include "config/Tables.def"

dravel::gsp::message::cTishiMessageTable& dravel::gsp::message::GetcTishiMessageTableInstance() {
    using namespace XMLCONFIG;
    TipTable* loaded = g_tableinstancesinstance1.load(std::memory_order_acquire);
    return loaded ? *loaded : EmptyTable<cTishiMessage>();
}
