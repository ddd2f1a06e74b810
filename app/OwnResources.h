#pragma once

#include <filesystem>
#include <utility>

namespace app {

// A temporary resource folder for one run. It links to the contents of another folder, without the
// settings that the game has written there, and its server list has every server on one port. The
// destructor removes the folder. If the process ends without the destructor, the next OwnResources
// removes it.
class OwnResources {
public:
    OwnResources(const std::filesystem::path& original, int port);
    ~OwnResources();
    OwnResources(const OwnResources&) = delete;
    OwnResources& operator=(const OwnResources&) = delete;

    const std::filesystem::path& folder() const { return folder_; }

private:
    // Once it is done, the destructor removes the folder even if the other constructor throws.
    explicit OwnResources(std::filesystem::path folder) : folder_(std::move(folder)) {}

    std::filesystem::path folder_;
};

}  // namespace app
