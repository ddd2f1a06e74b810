#pragma once

#include <string>

// The small settings file of the last server, account and switches: "name=value" lines below
// "[section]" lines. There is one, in the document directory, whatever name is given; it is read
// and written whole at every call. Main thread only.
class CIniManager {
public:
    explicit CIniManager(const std::string& = {}) {}

    // False when the section holds no such name, and then the value is empty; without a file a
    // narrow value stays as it was.
    bool GetValueByName(const std::string& section, const std::string& name, std::string& value);
    bool GetValueByName(const std::wstring& section, const std::wstring& name, std::wstring& value);

    // A new value comes first in its section. False when the file cannot be written, which leaves
    // it as it was, or when the file could not hold the texts: they are one line each.
    bool WriteValueByName(const std::string& section, const std::string& name,
                          const std::string& value);
    bool WriteValueByName(const std::wstring& section, const std::wstring& name,
                          const std::wstring& value);
};
