#include "app/OwnResources.h"

#include <signal.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <fstream>
#include <iterator>
#include <string>

namespace app {
namespace {

namespace fs = std::filesystem;

constexpr const char* ServerList = "artres/cfg/serverconfig.xml";

// The name of each temporary folder begins with this, followed by the process id.
constexpr std::string_view FolderMark = "dravel-links-";

// Removes the folders that ended processes have left behind.
void removeAbandonedFolders() {
    std::error_code error;
    fs::directory_iterator entry(fs::temp_directory_path(), error);
    for (; !error && entry != fs::directory_iterator(); entry.increment(error)) {
        const std::string name = entry->path().filename();
        if (name.compare(0, FolderMark.size(), FolderMark) != 0) continue;
        const pid_t process = std::atoi(name.c_str() + FolderMark.size());
        std::error_code ignored;
        if (process > 0 && kill(process, 0) != 0 && errno == ESRCH)
            fs::remove_all(entry->path(), ignored);
    }
}

fs::path makeTemporaryFolder() {
    removeAbandonedFolders();
    std::string name = fs::temp_directory_path() /
                       (std::string(FolderMark) + std::to_string(getpid()) + "-XXXXXX");
    if (!mkdtemp(name.data())) throw std::runtime_error("Cannot make the folder " + name + ".");
    return name;
}

void writeServerList(const fs::path& original, const fs::path& copy, int port) {
    std::ifstream file(original);
    std::string list(std::istreambuf_iterator<char>(file), {});
    const std::string attribute = " port=\"";
    for (size_t at = 0; (at = list.find(attribute, at)) != list.npos;) {
        at += attribute.size();
        list.replace(at, list.find('"', at) - at, std::to_string(port));
    }
    std::ofstream to(copy);
    to << list;
    to.close();
    if (!to)
        throw std::runtime_error("Cannot write to the folder " + copy.parent_path().string() +
                                 ". It may be full.");
}

// Fills `copy` with links to the folders in `original`, and to its files if `withFiles` is true.
// Names that `copy` already has are skipped.
void link(const fs::path& original, const fs::path& copy, bool withFiles) {
    for (const fs::directory_entry& entry : fs::directory_iterator(fs::absolute(original))) {
        const fs::path name = copy / entry.path().filename();
        if ((withFiles || entry.is_directory()) && !fs::exists(name))
            fs::create_symlink(entry, name);
    }
}

}  // namespace

OwnResources::OwnResources(const fs::path& original, int port)
    : OwnResources(makeTemporaryFolder()) {
    fs::create_directories((folder_ / ServerList).parent_path());
    writeServerList(original / ServerList, folder_ / ServerList, port);
    link(original / "artres/cfg", folder_ / "artres/cfg", true);
    link(original / "artres", folder_ / "artres", true);
    link(original, folder_, false);  // without the files on this level, which the game has written
}

OwnResources::~OwnResources() {
    std::error_code ignored;
    fs::remove_all(folder_, ignored);
}

}  // namespace app
