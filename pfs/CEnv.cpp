#include "pfs/CEnv.h"

#include <atomic>

namespace PFS {

namespace {

std::atomic<int> g_lastError{0};

}  // namespace

int CEnv::GetLastError() {
    return g_lastError.load(std::memory_order_relaxed);
}
void CEnv::SetLastError(int error) {
    g_lastError.store(error, std::memory_order_relaxed);
}

}  // namespace PFS
