#pragma once
// For tests that write files of their own and check the lines of the log.
#include <algorithm>
#include <mutex>

#include "GUI/include/Logger.h"
#include "GUI/include/ResourceProvider.h"
#include "tests/pfs/Sandbox.h"

namespace GUI {

// Keeps the lines of the log in memory instead of writing them to a file.
class LogLines : public Logger {
public:
    void logEvent(const String& message, uint32_t level) override {
        const std::lock_guard lock(d_mutex);
        if (level <= getLoggingLevel()) d_lines.push_back(message.c_str());
    }
    void setLogFilename(const String&, bool) override {}

    size_t countOf(const std::string& part) {
        const std::lock_guard lock(d_mutex);
        return std::count_if(d_lines.begin(), d_lines.end(), [&](const std::string& line) {
            return line.find(part) != std::string::npos;
        });
    }

private:
    std::mutex d_mutex;
    std::vector<std::string> d_lines;
};

// The content of a TGA file. The pixels are 0xAARRGGBB, row by row from the top.
inline std::string tga(int width, int height, const std::vector<uint32_t>& pixels) {
    std::string file{0, 0, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0, char(width), 0, char(height), 0, 32, 0x28};
    for (const uint32_t pixel : pixels) file.append(reinterpret_cast<const char*>(&pixel), 4);
    return file;
}

class Files : public PFS::Sandbox {
protected:
    Files() {
        Mount(L"/ui", Native());
        provider.setResourceGroupDirectory("ui", "/UI");
        provider.setDefaultResourceGroup("ui");
    }

    LogLines log;
    PFSResourceProvider provider;
};

}  // namespace GUI
