/*
 * Turns an XML file into a Scheme and brings it into use in place of an earlier one. The handler's
 * constructor runs the parser, which calls back elementStart() and elementEnd(), and these record
 * the attributes in the lists of the Scheme. Nothing named in the file is loaded at that stage.
 * The manager does that in doPostObjectAdditionAction(), after the new scheme has taken over what
 * it can from the retired ones.
 */
#include "GUI/include/SchemeManager.h"

#include "GUI/include/Logger.h"
#include "GUI/include/System.h"

namespace GUI {

Scheme_xmlHandler::Scheme_xmlHandler(const String& fileName, const String& resourceGroup)
    : ResourceXMLHandler("Scheme_xmlHandler") {
    // The callbacks arrive while this constructor is still running. They reach the overrides of
    // this class, since the base class is already complete.
    System::getSingleton().getXMLParser().parseXMLFile(
        *this, fileName, "GUIScheme.xsd",
        resourceGroup.empty() ? Scheme::getDefaultResourceGroup() : resourceGroup);
}

void Scheme_xmlHandler::elementStart(const String& element, const XMLAttributes& attributes) {
    const auto text = [&attributes](const char* name) { return attributes.getValueAsString(name); };
    if (element == "GUIScheme") {
        // The other elements are stored in this object, so the root element has to come first.
        d_object = std::make_unique<Scheme>(text("Name"));
        logLine(Standard, "Started creation of Scheme from XML specification:");
        logLine(Standard, "---- GUI GUIScheme name: ", d_object->getName());
        return;
    }

    Scheme& scheme = object("elementStart");
    if (element == "ImagesetFromImage") {
        const String name = text("Name"), file = text("Filename");
        // An image without a Name is known by its file name.
        return scheme.d_imagesetsFromImages.push_back(
            {name.empty() ? file : name, file, text("ResourceGroup")});
    }
    const struct {
        const char* element;
        std::vector<Scheme::LoadableUIElement>& list;
    } resources[] = {{"Imageset", scheme.d_imagesets},
                     {"Font", scheme.d_fonts},
                     {"LookNFeel", scheme.d_looknfeels}};
    for (const auto& resource : resources)
        if (element == resource.element)
            return resource.list.push_back({text("Name"), text("Filename"), text("ResourceGroup")});

    const struct {
        const char* setElement;
        const char* factoryElement;
        std::vector<Scheme::WRModule>& modules;
    } sets[] = {{"WindowRendererSet", "WindowRendererFactory", scheme.d_windowRendererModules},
                {"WindowSet", "WindowFactory", scheme.d_windowModules}};
    for (const auto& set : sets) {
        if (element == set.setElement) return set.modules.push_back({text("Filename"), {}});
        if (element != set.factoryElement) continue;
        // A factory belongs to the set opened last, so X, Y after sets A, B both go to B. A
        // factory before any set gets an entry with an empty file name.
        if (set.modules.empty()) set.modules.emplace_back();
        return set.modules.back().factories.push_back(text("Name"));
    }

    if (element == "WindowAlias") {
        scheme.d_aliasMappings.push_back({text("Alias"), text("Target")});
    } else if (element == "SkinMapping") {
        scheme.d_skinMappings.push_back(
            {text("WindowType"), text("TargetType"), text("LookNFeel"), text("Renderer")});
    } else {
        // An unknown element is logged and skipped, and the elements after it are still handled.
        logLine(Errors, "Scheme_xmlHandler::elementStart: Unknown element encountered: <", element,
                ">");
    }
}

// All data is in attributes, so a child element is complete at its start and needs no work here.
void Scheme_xmlHandler::elementEnd(const String& element) {
    if (element != "GUIScheme") return;
    const Scheme& scheme = object("elementGUISchemeEnd");
    logLine(Informative, "Finished creation of GUIScheme '", scheme.getName(), "' via XML file. ",
            Logger::address(&scheme));
}

SchemeManager::SchemeManager() : NamedXMLResourceManager("Scheme") {
    logLine(Standard, "GUI::SchemeManager singleton created. ", Logger::address(this));
}

SchemeManager::~SchemeManager() {
    logLine(Standard, "---- Begining cleanup of GUI Scheme system ----");
    destroyAll();
    logLine(Standard, "GUI::SchemeManager singleton destroyed. ", Logger::address(this));
}

void SchemeManager::doPostObjectAdditionAction(Scheme& scheme) {
    for (const auto& former : d_retired) scheme.takeOver(*former);
    // Destroys the former schemes. They unload the fonts and imagesets that the new scheme has not
    // taken over.
    d_retired.clear();
    // Loading comes last, when the former schemes have given up what was not taken over.
    scheme.loadResources();
}

}  // namespace GUI
