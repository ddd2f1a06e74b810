/*
 * Reads the GUI configuration in two phases. The constructor parses the file, and elementStart
 * merely stores the attributes in members. The initialise methods, loadAutoResources and
 * executeInitScript later apply the stored settings to the System, the logger, the resource
 * provider and the managers, so each has to run when its target exists. A setting left empty is
 * mostly skipped, which keeps whatever the System already uses. ResourceTypes maps the type names
 * in the file to the functions that set a default group or load files by pattern.
 */
#include "GUI/src/Config_xmlHandler.h"

#include "GUI/include/Exceptions.h"
#include "GUI/include/FontManager.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/ResourceProvider.h"
#include "GUI/include/SchemeManager.h"
#include "GUI/include/ScriptModule.h"
#include "GUI/include/skin/WidgetLookManager.h"
#include "GUI/include/System.h"
#include "GUI/include/WindowManager.h"

namespace GUI {

namespace {

struct ResourceType {
    const char* name;
    void (*setDefaultGroup)(const String& group);
    // Null if files of this type cannot be loaded by a pattern.
    void (*loadAll)(const String& pattern, const String& group);
};

// Collects the matching names first and then calls the function on each, for managers used here
// without a createAll of their own.
template <class Function>
void forEachFile(const String& pattern, const String& group, Function function) {
    std::vector<String> files;
    System::getSingleton().getResourceProvider()->getResourceGroupFileNames(files, pattern, group);
    for (const String& file : files) function(file);
}

template <class Manager> void createAll(const String& pattern, const String& group) {
    Manager::getSingleton().createAll(pattern, group);
}

// Sets the group from which the XML parser reads schemas. The built-in parser uses no schemas, so
// it lacks this property.
void setSchemaGroup(const String& group) {
    XMLParser& parser = System::getSingleton().getXMLParser();
    if (Property* const property = parser.findProperty("SchemaDefaultResourceGroup"))
        property->set(&parser, group);
}

// The names are the values expected in the "type" attribute. A type with a null loader can be
// given a default group but makes loadAutoResources throw.
constexpr ResourceType ResourceTypes[] = {
    {"Imageset", Imageset::setDefaultResourceGroup, createAll<ImagesetManager>},
    {"Font", Font::setDefaultResourceGroup, createAll<FontManager>},
    {"Scheme", Scheme::setDefaultResourceGroup, createAll<SchemeManager>},
    {"LookNFeel", WidgetLookManager::setDefaultResourceGroup,
     [](const String& pattern, const String& group) {
         forEachFile(pattern, group, [&](const String& file) {
             WidgetLookManager::getSingleton().parseLookNFeelSpecification(file, group);
         });
     }},
    {"Layout", WindowManager::setDefaultResourceGroup,
     [](const String& pattern, const String& group) {
         forEachFile(pattern, group, [&](const String& file) {
             WindowManager::getSingleton().loadWindowLayout(file, String(), group);
         });
     }},
    {"Script", ScriptModule::setDefaultResourceGroup, nullptr},
    {"XMLSchema", setSchemaGroup, nullptr},
};

// Returns null for an unknown name, which the callers treat differently:
// initialiseDefaultResourceGroups turns to the resource provider, while loadAutoResources throws.
const ResourceType* findType(const String& name) {
    for (const ResourceType& type : ResourceTypes)
        if (name == type.name) return &type;
    return nullptr;
}

// Any other text, a missing level included, means Standard. Without a Logging element this is not
// called and the level stays at the member's initial Errors.
LoggingLevel toLevel(const String& text) {
    if (text == "Errors") return Errors;
    if (text == "Informative") return Informative;
    return text == "Insane" ? Insane : Standard;
}

}  // namespace

// Parsing inside the constructor works because the members are already initialised and virtual
// calls reach this class's overrides. An override in a derived class would not be called yet.
Config_xmlHandler::Config_xmlHandler(const String& fileName) {
    if (!fileName.empty())
        System::getSingleton().getXMLParser().parseXMLFile(*this, fileName, "GUIConfig.xsd",
                                                           String());
}

void Config_xmlHandler::elementStart(const String& element, const XMLAttributes& attributes) {
    // A missing attribute becomes an empty string unless a default is given, and the methods below
    // take empty as not configured.
    const auto text = [&attributes](const char* name, const char* otherwise = "") {
        return attributes.getValueAsString(name, otherwise);
    };
    if (element == "GUIConfig") {
        logLine(Standard, "---- Started parse of GUI config file ----");
    } else if (element == "Logging") {
        d_logFileName = text("filename");
        d_logLevel = toLevel(text("level"));
    } else if (element == "AutoLoad") {
        // Entries of this kind, like directories and default groups, accumulate in file order. For
        // the single settings below, a repeated element overwrites the earlier one.
        d_autoLoads.push_back({text("type"), text("group"), text("pattern", "*")});
    } else if (element == "ResourceDirectory") {
        d_directories.push_back({text("group"), text("directory", "./")});
    } else if (element == "DefaultResourceGroup") {
        d_defaultGroups.push_back({text("type"), text("group")});
    } else if (element == "Scripting") {
        d_initScript = text("initScript");
        d_terminateScript = text("terminateScript");
    } else if (element == "DefaultXMLParser") {
        d_parser = text("name");
    } else if (element == "DefaultImageCodec") {
        d_codec = text("name");
    } else if (element == "DefaultFont") {
        d_font = text("name");
    } else if (element == "DefaultMouseCursor") {
        d_cursorImageset = text("imageset");
        d_cursorImage = text("image");
    } else if (element == "DefaultTooltip") {
        d_tooltip = text("name");
    } else if (element == "DefaultGUISheet") {
        d_sheet = text("name");
    } else {
        // An unknown element is logged and skipped, and the parse goes on. Nesting is not checked,
        // since each element is handled by its name alone.
        logLine(Errors, "Config_xmlHandler::elementStart: Unknown element encountered: <", element,
                ">");
    }
}

void Config_xmlHandler::elementEnd(const String& element) {
    if (element == "GUIConfig") logLine(Standard, "---- Finished parse of GUI config file ----");
}

void Config_xmlHandler::initialiseLogger(const String& defaultFile) const {
    Logger& logger = Logger::getSingleton();
    logger.setLoggingLevel(d_logLevel);
    logger.setLogFilename(d_logFileName.empty() ? defaultFile : d_logFileName);
}

void Config_xmlHandler::initialiseXMLParser() const {
    // The configuration file itself has already been read with the previous parser, so this
    // affects later files.
    if (!d_parser.empty()) System::getSingleton().setXMLParser(d_parser);
}

void Config_xmlHandler::initialiseImageCodec() const {
    if (!d_codec.empty()) System::getSingleton().setImageCodec(d_codec);
}

void Config_xmlHandler::initialiseResourceGroupDirectories() const {
    ResourceProvider* const provider = System::getSingleton().getResourceProvider();
    // Without a resource provider the directories are ignored.
    for (const auto& [group, path] : d_directories)
        if (provider) provider->setResourceGroupDirectory(group, path);
}

// An "XMLSchema" entry sets a property on the parser in use at this moment, so initialiseXMLParser
// has to run first. The group of an unknown type becomes the provider's own default, if there is a
// provider.
void Config_xmlHandler::initialiseDefaultResourceGroups() const {
    ResourceProvider* const provider = System::getSingleton().getResourceProvider();
    for (const auto& [typeName, group] : d_defaultGroups) {
        if (const ResourceType* type = findType(typeName))
            type->setDefaultGroup(group);
        else if (provider)
            provider->setDefaultResourceGroup(group);
    }
}

void Config_xmlHandler::loadAutoResources() const {
    // Loads in file order, so entries that depend on others have to follow them. The first
    // unsupported type throws, for example "Script", and what was loaded before it stays loaded.
    for (const AutoLoad& load : d_autoLoads) {
        const ResourceType* const type = findType(load.type);
        if (!type || !type->loadAll)
            throw InvalidRequestException(
                "Config_xmlHandler::loadAutoResources: AutoLoad of "
                "resource type '" +
                load.type + "' is not currently supported.  Pattern was: " + load.pattern +
                " group was: " + load.group);
        type->loadAll(load.pattern, load.group);
    }
}

void Config_xmlHandler::initialiseDefaultFont() const {
    if (!d_font.empty()) System::getSingleton().setDefaultFont(d_font);
}

void Config_xmlHandler::initialiseDefaultMouseCursor() const {
    // Both names are needed to find the image, so a lone imageset or image changes nothing.
    if (!d_cursorImageset.empty() && !d_cursorImage.empty())
        System::getSingleton().setDefaultMouseCursor(d_cursorImageset, d_cursorImage);
}

void Config_xmlHandler::initialiseDefaulTooltip() const {
    if (!d_tooltip.empty()) System::getSingleton().setDefaultTooltip(d_tooltip);
}

// The sheet is looked up by window name, so the window must exist by now, for instance from a
// layout loaded by loadAutoResources.
void Config_xmlHandler::initialiseDefaultGUISheet() const {
    if (!d_sheet.empty())
        System::getSingleton().setGUISheet(WindowManager::getSingleton().getWindow(d_sheet));
}

void Config_xmlHandler::executeInitScript() const {
    if (!d_initScript.empty()) System::getSingleton().executeScriptFile(d_initScript);
}

}  // namespace GUI
