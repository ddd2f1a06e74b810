// The settings file: whatever it contains, a written value can be read back, and another value
// stays the same.
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "platform/DesktopJava.h"
#include "util/CIniManager.h"

namespace {

// A device whose directory for documents is used by this process alone.
struct Device {
    const std::string documents =
        std::filesystem::temp_directory_path() / ("ini" + std::to_string(getpid()));
    platform::DesktopJava java;

    Device() {
        std::filesystem::create_directory(documents);
        java.add("com/kestrom/orvel/updateengine/UpdateEngineActivity", "getAssetsOutDir",
                 [this] { return documents; });
    }
    ~Device() { std::filesystem::remove_all(documents); }
};

void Check(bool holds) {
    if (!holds) __builtin_trap();
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static const Device device;
    std::ofstream(device.documents + "/LastServerAccount.ini", std::ios::binary)
        .write(reinterpret_cast<const char*>(data), static_cast<std::streamsize>(size));

    CIniManager ini;
    std::string before, after, value;
    const bool other = ini.GetValueByName("A", "b", before);
    Check(ini.WriteValueByName("A", "a", "[1]=2"));
    Check(ini.GetValueByName("A", "a", value) && value == "[1]=2");
    Check(ini.GetValueByName("A", "b", after) == other && after == before);
    return 0;
}
