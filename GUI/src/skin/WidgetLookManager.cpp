/*
 * Keeps widget looks registered by name, with a cache of lookup answers in front of the registry.
 * Specifications are parsed from XML by a handler that is given this manager. Lookups go through
 * findWidgetLook(), which tries the exact name, then the same name in the "GameLook" family, and
 * remembers the answer, even a failure. Code that adds or erases a look must call changed()
 * afterwards, or the cache would go on giving old answers.
 */
#include "GUI/include/skin/WidgetLookManager.h"

#include "GUI/include/Exceptions.h"
#include "GUI/include/Logger.h"
#include "GUI/include/System.h"
#include "GUI/include/XMLSerializer.h"
#include "GUI/src/skin/Skin_xmlHandler.h"

namespace GUI {

const String WidgetLookManager::SkinSchemaName("Skin.xsd");
// Takes the place of an empty resource group in parseLookNFeelSpecification().
String WidgetLookManager::d_defaultResourceGroup;

WidgetLookManager::WidgetLookManager() {
    logLine(Standard, "GUI::WidgetLookManager singleton created. ", Logger::address(this));
}

WidgetLookManager::~WidgetLookManager() {
    logLine(Standard, "GUI::WidgetLookManager singleton destroyed. ", Logger::address(this));
}

void WidgetLookManager::parseLookNFeelSpecification(const String& fileName,
                                                    const String& resourceGroup) {
    if (fileName.empty())
        throw InvalidRequestException(
            "WidgetLookManager::parseLookNFeelSpecification - Filename supplied for look & feel "
            "file must be valid");
    Skin_xmlHandler handler(*this);
    try {
        System::getSingleton().getXMLParser().parseXMLFile(
            handler, fileName, SkinSchemaName,
            resourceGroup.empty() ? d_defaultResourceGroup : resourceGroup);
    } catch (...) {
        // The log entry adds the file's name; the same exception then goes on to the caller.
        logLine(Errors,
                "WidgetLookManager::parseLookNFeelSpecification - loading of look and feel data "
                "from file '",
                fileName, "' has failed.");
        throw;
    }
}

// Hashes the characters' raw bytes, so the size is the length times the size of one character.
// Equal names have equal bytes and therefore equal hashes.
size_t WidgetLookManager::HashName::operator()(const String& name) const {
    return std::hash<std::string_view>()(
        {reinterpret_cast<const char*>(name.ptr()), name.length() * sizeof(utf32)});
}

const WidgetLookFeel* WidgetLookManager::findRegistered(const String& name) const {
    const auto found = d_widgetLooks.find(name);
    if (found != d_widgetLooks.end()) return found->second.get();
    logLine(Errors, "not fix WidgetLookFeel object type:", name,
            "is not registered with the system");
    return nullptr;
}

const WidgetLookFeel* WidgetLookManager::findWidgetLook(const String& name) const {
    const auto known = d_found.find(name);
    // A remembered null is an answer too, so an unknown name is searched for and logged only once
    // until the next change.
    if (known != d_found.end()) return known->second;

    const WidgetLookFeel* look = findRegistered(name);
    const String::size_type slash = name.find("/");
    // For example, an unregistered "Blue/Button" is tried as "GameLook/Button", since the
    // substring keeps the slash. The first miss has already been logged, even if this attempt
    // succeeds.
    if (!look && slash != String::npos) look = findRegistered("GameLook" + name.substr(slash));
    return d_found[name] = look;
}

const WidgetLookFeel& WidgetLookManager::getWidgetLook(const String& name) const {
    if (const WidgetLookFeel* const look = findWidgetLook(name)) return *look;
    const bool ofFamily = name.find("/") != String::npos;
    throw UnknownObjectException(
        (ofFamily ? " new WidgetLookManager::getWidgetLook" : "old WidgetLookManager::getFactory") +
        String(" - A WidgetLookFeel object, an alias, or mapping for '") + name +
        "' Window objects is not registered with the system.");
}

void WidgetLookManager::changed() {
    ++s_revision;
    // The cache holds bare pointers to looks that the registry owns, and also misses. A change can
    // make either of them wrong.
    d_found.clear();
}

void WidgetLookManager::addWidgetLook(WidgetLookFeel look) {
    // A new name gets an empty place here, so a filled one means a replacement. The name is read
    // for the key and the message before the look is moved away.
    std::shared_ptr<WidgetLookFeel>& place = d_widgetLooks[look.getName()];
    if (place)
        logLine(Standard, "WidgetLookManager::addWidgetLook - Widget look and feel '",
                look.getName(), "' already exists.  Replacing previous definition.");
    place = std::make_shared<WidgetLookFeel>(std::move(look));
    changed();
}

void WidgetLookManager::eraseWidgetLook(const String& name) {
    if (d_widgetLooks.erase(name) != 0) return changed();
    logLine(Standard, "WidgetLookManager::eraseWidgetLook - Widget look and feel '", name,
            "' did not exist.");
}

void WidgetLookManager::writeWidgetLookToStream(const String& name, std::ostream& stream) const {
    XMLSerializer xml(stream, 4);
    xml.openTag("Skin");
    // If the look is unknown, the stream still gets a Skin element, but an empty one.
    if (const WidgetLookFeel* const look = findWidgetLook(name))
        look->writeXMLToStream(xml);
    else
        logLine(Errors,
                "WidgetLookManager::writeWidgetLookToStream - Failed to write widget look XML data "
                "to stream.");
    xml.closeTag();
}

void WidgetLookManager::writeWidgetLookSeriesToStream(const String& prefix,
                                                      std::ostream& stream) const {
    XMLSerializer xml(stream, 4);
    xml.openTag("Skin");
    // Compares registered names only, without the fallback family. An empty prefix matches every
    // look.
    for (const auto& [name, look] : d_widgetLooks)
        if (name.compare(0, prefix.length(), prefix) == 0) look->writeXMLToStream(xml);
    xml.closeTag();
}

}  // namespace GUI
