/*
 * Keeps settings as "name=value" lines under "[section]" headings in one text file. Reading loads
 * the non-empty lines into a vector and searches from one heading to the next. Writing holds a
 * WritersTurn while it loads the lines, edits the vector and puts a complete new file in the old
 * one's place through FileReplacement. The overloads for wide texts convert their arguments and
 * call the narrow ones.
 */
#include "util/CIniManager.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <fstream>
#include <vector>

#include "platform/Log.h"
#include "util/CFileUtil.h"
#include "util/FileReplacement.h"

namespace {

using Lines = std::vector<std::string>;

std::string FileName() {
    return CFileUtil::GetDocDir() + "/LastServerAccount.ini";
}

bool IsSection(const std::string& line) {
    return line.size() >= 2 && line.front() == '[' && line.back() == ']';
}

// The size check comes first, so that the index is valid. For the name "volume", the line
// "volume=7" fits, but "volume2=7" has a '2' at index 6 and does not.
bool IsValueOf(const std::string& name, const std::string& line) {
    return line.size() > name.size() && line[name.size()] == '=' &&
           line.compare(0, name.size(), name) == 0;
}

// Empty lines are dropped here, so the next change of the file removes them from it.
bool ReadLines(Lines& lines) {
    std::ifstream file(FileName());
    if (!file) return false;
    for (std::string line; std::getline(file, line);)
        if (!line.empty()) lines.push_back(line);
    return !file.bad();
}

// The lines of a section, without its heading.
std::pair<Lines::iterator, Lines::iterator> FindSection(Lines& lines, const std::string& section) {
    // Without the heading both iterators are the end of the vector, so callers search an empty
    // range.
    auto begin = std::find(lines.begin(), lines.end(), "[" + section + "]");
    if (begin != lines.end()) ++begin;
    return {begin, std::find_if(begin, lines.end(), IsSection)};
}

bool WriteAll(int file, std::string_view content) {
    while (!content.empty()) {
        const ssize_t count = write(file, content.data(), content.size());
        if (count < 0) return false;
        content.remove_prefix(static_cast<size_t>(count));
    }
    return true;
}

bool ReplaceFile(const std::string& path, const std::string& content) {
    FileReplacement replacement;
    const int file = replacement.Open(path, O_WRONLY, FileReplacement::Otherwise::WriteInPlace);
    if (file < 0) return false;
    // The order matters: the content must be complete and on the disk before it takes the old
    // file's place. The first failure skips the remaining steps.
    const bool isReplaced = WriteAll(file, content) && fsync(file) == 0 && replacement.Replace();
    replacement.GiveUp();
    close(file);
    return isReplaced;
}

// Writes the entry into its section, and removes an old entry of the same name.
bool ChangeFile(const std::string& section, const std::string& name, const std::string& entry) {
    // Taken before reading. Otherwise another writer could replace the file between our reading
    // and writing, and its change would be lost.
    const WritersTurn turn(FileName());
    Lines lines;
    // A missing file counts as an empty one and is created below. An existing file that cannot be
    // read ends the change, because writing would drop all its other entries.
    if (!ReadLines(lines) && access(FileName().c_str(), F_OK) == 0) return false;
    if (std::find(lines.begin(), lines.end(), "[" + section + "]") == lines.end())
        lines.push_back("[" + section + "]");
    // Searched only after push_back(), which may invalidate iterators.
    auto [begin, end] = FindSection(lines, section);
    const auto old =
        std::find_if(begin, end, [&](const std::string& l) { return IsValueOf(name, l); });
    if (old != end && *old == entry) return true;
    if (old == end) {
        lines.insert(begin, entry);
    } else {
        *old = entry;
        // Moves the entry to the front and keeps the order of the others: a, b, old becomes old,
        // a, b.
        std::rotate(begin, old, old + 1);
    }

    std::string content;
    for (const std::string& line : lines) content += line + "\n";
    return ReplaceFile(FileName(), content);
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
    // Such texts would not read back as written. The name "[a" with the value "b]" gives "[a=b]",
    // which looks like a heading, and "a=b" with the value "c" would also be found as "a" with the
    // value "b=c".
    if ((section + entry).find('\n') != std::string::npos || IsSection(entry) ||
        name.find('=') != std::string::npos)
        return false;

    if (ChangeFile(section, name, entry)) return true;
    platform::log(platform::LogPriority::Warn, "main", "the setting %s/%s is not saved: %s",
                  section.c_str(), name.c_str(), std::strerror(errno));
    return false;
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
