#pragma once

#include <string>

// The small settings file, which keeps the last server, the account, the volume and some switches.
// It has "name=value" lines below "[section]" lines. There is only one such file, in the document
// directory: the constructor ignores the name that it is given. Reading a value reads the whole
// file, and changing a value writes all of it again. Main thread only.
class CIniManager {
public:
    explicit CIniManager(const std::string& = {}) {}

    // Return false when there is no such value; `value` then becomes empty. But if there is no
    // readable file, the function for narrow texts leaves `value` unchanged.
    bool GetValueByName(const std::string& section, const std::string& name, std::string& value);
    bool GetValueByName(const std::wstring& section, const std::wstring& name, std::wstring& value);

    // A changed value moves to the beginning of its section. Returns false when the file cannot be
    // written, or when its format cannot hold the texts, such as a text of several lines. The old
    // value then usually stays.
    bool WriteValueByName(const std::string& section, const std::string& name,
                          const std::string& value);
    bool WriteValueByName(const std::wstring& section, const std::wstring& name,
                          const std::wstring& value);

    // Puts the section in front of the line: "Account_LastAccount=ada".
    static void ConnectTwoString(const std::string& section, std::string& line) {
        line = section + "_" + line;
    }
};
