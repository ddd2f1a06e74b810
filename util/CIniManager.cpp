#include "util/CIniManager.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <vector>

#include "util/CFileUtil.h"

namespace {

using Lines = std::vector<std::string>;

std::string FileName() {
    return CFileUtil::GetDocDir() + "/LastServerAccount.ini";
}

bool IsSection(const std::string& line) {
    return line.size() >= 2 && line.front() == '[' && line.back() == ']';
}

bool IsValueOf(const std::string& name, const std::string& line) {
    return line.size() > name.size() && line[name.size()] == '=' &&
           line.compare(0, name.size(), name) == 0;
}

bool ReadLines(Lines& lines) {
    std::ifstream file(FileName());
    if (!file) return false;
    for (std::string line; std::getline(file, line);)
        if (!line.empty()) lines.push_back(line);
    return !file.bad();
}

// The lines of a section, without the one that names it.
std::pair<Lines::iterator, Lines::iterator> FindSection(Lines& lines, const std::string& section) {
    auto begin = std::find(lines.begin(), lines.end(), "[" + section + "]");
    if (begin != lines.end()) ++begin;
    return {begin, std::find_if(begin, lines.end(), IsSection)};
}

// While it lives, other processes wait with their changes of the file.
class WritersTurn {
public:
    WritersTurn() : m_directory(open(CFileUtil::GetDocDir().c_str(), O_RDONLY | O_CLOEXEC)) {
        flock(m_directory, LOCK_EX);
    }
    ~WritersTurn() { close(m_directory); }
    WritersTurn(const WritersTurn&) = delete;
    WritersTurn& operator=(const WritersTurn&) = delete;

private:
    const int m_directory;
};

// The old file stays whole until the new one is.
bool ReplaceFile(const std::string& path, const std::string& content) {
    const std::string fresh = path + ".new";
    std::remove(fresh.c_str());
    const int file = open(fresh.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    if (file < 0) return false;
    const auto size = static_cast<ssize_t>(content.size());
    bool written = write(file, content.data(), content.size()) == size && fsync(file) == 0;
    written = close(file) == 0 && written;
    written = written && std::rename(fresh.c_str(), path.c_str()) == 0;
    if (!written) std::remove(fresh.c_str());
    return written;
}

}  // namespace

bool CIniManager::GetValueByName(const std::string& section, const std::string& name,
                                 std::string& value) {
    Lines lines;
    if (!ReadLines(lines)) return false;
    const auto [begin, end] = FindSection(lines, section);
    const auto line =
        std::find_if(begin, end, [&](const std::string& l) { return IsValueOf(name, l); });
    value = line == end ? "" : line->substr(name.size() + 1);
    return line != end;
}

bool CIniManager::WriteValueByName(const std::string& section, const std::string& name,
                                   const std::string& value) {
    const std::string entry = name + "=" + value;
    if ((section + entry).find('\n') != std::string::npos || IsSection(entry) ||
        name.find('=') != std::string::npos)
        return false;

    const WritersTurn turn;
    Lines lines;
    if (!ReadLines(lines) && access(FileName().c_str(), F_OK) == 0) return false;
    if (std::find(lines.begin(), lines.end(), "[" + section + "]") == lines.end())
        lines.push_back("[" + section + "]");
    auto [begin, end] = FindSection(lines, section);
    const auto old =
        std::find_if(begin, end, [&](const std::string& l) { return IsValueOf(name, l); });
    if (old == end) {
        lines.insert(begin, entry);
    } else {
        *old = entry;
        std::rotate(begin, old, old + 1);
    }

    std::string content;
    for (const std::string& line : lines) content += line + "\n";
    return ReplaceFile(FileName(), content);
}

bool CIniManager::GetValueByName(const std::wstring& section, const std::wstring& name,
                                 std::wstring& value) {
    std::string narrow;
    const bool found = GetValueByName(ws2s(section), ws2s(name), narrow);
    value = s2ws(narrow);
    return found;
}

bool CIniManager::WriteValueByName(const std::wstring& section, const std::wstring& name,
                                   const std::wstring& value) {
    return WriteValueByName(ws2s(section), ws2s(name), ws2s(value));
}
