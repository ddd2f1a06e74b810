#pragma once

#include <vector>

#include "GUI/include/Logger.h"
#include "GUI/include/XMLHandler.h"

namespace GUI {

// What a configuration file sets as the System starts. The game has none; tools and demos may. What
// the file leaves out stays as it is.
class Config_xmlHandler : public XMLHandler {
public:
    explicit Config_xmlHandler(const String& fileName);  // an empty name reads nothing

    const String& getLogFileName() const { return d_logFileName; }
    LoggingLevel getLogLevel() const { return d_logLevel; }

    // Where files lie; before anything is loaded.
    void initialiseResourceGroups() const;
    // Files to load, and what windows fall back on; once the managers are there.
    void loadAutoResources() const;
    void initialiseDefaults() const;

    void elementStart(const String& element, const XMLAttributes& attributes) override;
    void elementEnd(const String& element) override;

private:
    struct Group {
        String type;  // of resource; empty for a directory
        String name;
        String directory;
    };
    struct AutoLoad {
        String type;
        String group;
        String pattern;
    };

    String d_logFileName;
    LoggingLevel d_logLevel = Errors;
    std::vector<Group> d_groups;
    std::vector<AutoLoad> d_autoLoads;
    String d_font;
    String d_cursorImageset;
    String d_cursorImage;
    String d_tooltip;
    String d_sheet;
};

}  // namespace GUI
