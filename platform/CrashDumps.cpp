#include "platform/CrashDumps.h"

#include <client/linux/handler/exception_handler.h>
#include <unistd.h>

#include <cstring>

namespace platform {
namespace {

// Runs inside the crashed process, so it may neither allocate nor lock, and cannot use printf.
bool DumpCallback(const google_breakpad::MinidumpDescriptor& dump, void* /*context*/,
                  bool succeeded) {
    for (const char* part : {"Dump path: ", dump.path(), "\n"})
        if (write(STDOUT_FILENO, part, std::strlen(part)) < 0) break;
    return succeeded;
}

}  // namespace

void writeCrashDumps(const std::string& directory) {
    if (directory.empty()) return;
    static google_breakpad::ExceptionHandler handler(google_breakpad::MinidumpDescriptor(directory),
                                                     nullptr, DumpCallback, nullptr, true, -1);
}

}  // namespace platform
