#pragma once

#include <vector>

#include "GUI/include/String.h"
#include "GUI/include/WindowFactoryManager.h"

namespace GUI {

// The one file that brings a whole appearance: imagesets, fonts, looks, the renderers that draw
// them, and the window types made of these.
class Scheme {
public:
    struct LoadableUIElement {
        String name;  // that the file has to give its resource; empty takes any
        String filename;
        String resourceGroup;
    };
    struct WRModule {
        String name;
        std::vector<String> factories;  // none stands for all that there are
    };
    using UIModule = WRModule;
    struct AliasMapping {
        String aliasName;
        String targetName;
    };
    using SkinMapping = WindowFactoryManager::SkinWindowMapping;

    explicit Scheme(const String& name) : d_name(name) {}
    ~Scheme();
    Scheme(const Scheme&) = delete;
    Scheme& operator=(const Scheme&) = delete;

    const String& getName() const { return d_name; }

    // Loads all that can be loaded, and then throws the first failure.
    void loadResources();
    // Looks stay. Fonts and imagesets live on for the windows that use them.
    void unloadResources();
    // Fonts and imagesets that both schemes name, with the same files, are this one's from now on.
    void takeOver(Scheme& former);
    bool resourcesLoaded() const;  // all that it names is there, whoever has brought it

    // The same for one kind, in the order in which the kinds are loaded.
    void loadXMLImagesets();
    void loadImageFileImagesets();
    void loadFonts();
    void loadLookNFeels();
    void loadWindowRendererFactories();
    void loadWindowFactories();
    void loadFactoryAliases();
    void loadSkinMappings();
    void unloadXMLImagesets();
    void unloadImageFileImagesets();
    void unloadFonts();
    void unloadWindowRendererFactories();
    void unloadFactoryAliases();
    void unloadSkinMappings();

    static void setDefaultResourceGroup(const String& group) { d_defaultResourceGroup = group; }
    static const String& getDefaultResourceGroup() { return d_defaultResourceGroup; }

private:
    friend class Scheme_xmlHandler;

    template <class Handler, class Manager>
    void loadNamed(Manager& manager, LoadableUIElement& element) const;

    String d_name;
    std::vector<LoadableUIElement> d_imagesets;
    std::vector<LoadableUIElement> d_imagesetsFromImages;
    std::vector<LoadableUIElement> d_fonts;
    std::vector<LoadableUIElement> d_looknfeels;
    std::vector<WRModule> d_windowRendererModules;
    std::vector<UIModule> d_windowModules;  // the System has them from the start, or never
    std::vector<AliasMapping> d_aliasMappings;
    std::vector<SkinMapping> d_skinMappings;
    bool d_loaded = false;  // else what it names belongs to others
    static String d_defaultResourceGroup;
};

}  // namespace GUI
