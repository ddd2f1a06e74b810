#pragma once

#include <filesystem>

namespace app {

// A resource folder for one run: links to the contents of another, without the settings that the
// game has written there, and with every server of its list on one port. It goes with this object,
// or with the next one made after its process was killed.
class OwnResources {
public:
    OwnResources(const std::filesystem::path& original, int port);
    ~OwnResources();
    OwnResources(const OwnResources&) = delete;
    OwnResources& operator=(const OwnResources&) = delete;

    const std::filesystem::path& folder() const { return folder_; }

private:
    std::filesystem::path folder_;
};

}  // namespace app
