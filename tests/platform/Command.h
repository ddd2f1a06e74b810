// Runs other programs for the tests.
#pragma once

#include <cstdio>
#include <string>

namespace platform {

// Returns what the shell command writes to its standard output.
inline std::string outputOf(const std::string& command) {
    std::string output;
    FILE* pipe = popen(command.c_str(), "r");
    for (char part[4096]; const size_t size = std::fread(part, 1, sizeof part, pipe);)
        output.append(part, size);
    pclose(pipe);
    return output;
}

}  // namespace platform
