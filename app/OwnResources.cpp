#include "app/OwnResources.h"

#include <cstdlib>
#include <fstream>
#include <iterator>
#include <string>

namespace app {
namespace {

namespace fs = std::filesystem;

constexpr const char* ServerList = "artres/cfg/serverconfig.xml";

fs::path makeTemporaryFolder() {
    std::string name = fs::temp_directory_path() / "dravel-XXXXXX";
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
    std::ofstream(copy) << list;
}

// Links to what a folder holds, but for the names that the copy has already.
void link(const fs::path& original, const fs::path& copy, bool withFiles) {
    for (const fs::directory_entry& entry : fs::directory_iterator(fs::absolute(original))) {
        const fs::path name = copy / entry.path().filename();
        if ((withFiles || entry.is_directory()) && !fs::exists(name))
            fs::create_symlink(entry, name);
    }
}

}  // namespace

OwnResources::OwnResources(const fs::path& original, int port) : folder_(makeTemporaryFolder()) {
    fs::create_directories((folder_ / ServerList).parent_path());
    writeServerList(original / ServerList, folder_ / ServerList, port);
    link(original / "artres/cfg", folder_ / "artres/cfg", true);
    link(original / "artres", folder_ / "artres", true);
    link(original, folder_, false);  // the files there are the settings
}

OwnResources::~OwnResources() {
    std::error_code ignored;
    fs::remove_all(folder_, ignored);
}

}  // namespace app
