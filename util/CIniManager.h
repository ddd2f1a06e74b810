#pragma once

#include <string>

// The small settings file, which keeps the last server, the account and some switches. It has
// "name=value" lines below "[section]" lines. There is only one such file, in the document
// directory: the constructor ignores the name that it is given. Every call reads the whole file,
// and writes all of it to change a value. Main thread only.
class CIniManager {
public:
    explicit CIniManager(const std::string& = {}) {}

    // False when the section has no such name, and then the value becomes empty. Without a file,
    // the version for narrow texts leaves the value as it was.
    bool GetValueByName(const std::string& section, const std::string& name, std::string& value);
    bool GetValueByName(const std::wstring& section, const std::wstring& name, std::wstring& value);

    // A changed value moves to the beginning of its section. False when the file cannot be written,
    // which usually leaves the old values, or when it could not hold these texts, for example one
    // of several lines.
    bool WriteValueByName(const std::string& section, const std::string& name,
                          const std::string& value);
    bool WriteValueByName(const std::wstring& section, const std::wstring& name,
                          const std::wstring& value);
};
