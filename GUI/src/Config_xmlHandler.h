#pragma once

#include <vector>

#include "GUI/include/Logger.h"
#include "GUI/include/XMLHandler.h"

namespace GUI {

// Reads a configuration file, whose settings the System applies while it starts. The game uses no
// such file.
class Config_xmlHandler : public XMLHandler {
public:
    explicit Config_xmlHandler(const String& fileName);  // an empty name reads nothing

    // Called before the managers are created.
    void initialiseLogger(const String& defaultFile) const;
    void initialiseResourceGroupDirectories() const;
    void initialiseXMLParser() const;
    void initialiseImageCodec() const;
    void initialiseDefaultResourceGroups() const;

    // Called after the managers have been created.
    void loadAutoResources() const;
    void initialiseDefaultFont() const;
    void initialiseDefaultMouseCursor() const;
    void initialiseDefaulTooltip() const;
    void initialiseDefaultGUISheet() const;
    void executeInitScript() const;
    const String& getTerminateScriptName() const { return d_terminateScript; }

    void elementStart(const String& element, const XMLAttributes& attributes) override;
    void elementEnd(const String& element) override;

private:
    struct Directory {
        String group;
        String path;
    };
    struct DefaultGroup {
        String type;  // a type of resource, such as "Font"
        String group;
    };
    struct AutoLoad {
        String type;
        String group;
        String pattern;
    };

    String d_logFileName;
    LoggingLevel d_logLevel = Errors;
    String d_parser;
    String d_codec;
    String d_initScript;
    String d_terminateScript;
    std::vector<Directory> d_directories;
    std::vector<DefaultGroup> d_defaultGroups;
    std::vector<AutoLoad> d_autoLoads;
    String d_font;
    String d_cursorImageset;
    String d_cursorImage;
    String d_tooltip;
    String d_sheet;
};

}  // namespace GUI
