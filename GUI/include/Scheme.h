#pragma once

#include <vector>

#include "GUI/include/String.h"
#include "GUI/include/WindowFactoryManager.h"

namespace GUI {

// A scheme, which is read from a file. It names the resources of the user interface: imagesets,
// fonts, looks, renderers, and window types that combine a look with a renderer.
class Scheme {
public:
    struct LoadableUIElement {
        // The name of the resource:
        // - for an imageset or a font: the name that its file has to contain; empty: any name
        // - for an imageset made from a picture: the name that it gets
        // - for a look: not used
        String name;
        String filename;
        String resourceGroup;
    };
    struct WRModule {
        String name;
        std::vector<String> factories;  // empty: all that exist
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

    // Loads everything that can be loaded. Then throws the first failure, if there was one.
    void loadResources();
    // Looks are not unloaded. Fonts and imagesets stay alive for the windows that use them.
    void unloadResources();
    // Makes this scheme responsible for the fonts and imagesets that both schemes load from the
    // same files. The former scheme will then not unload them.
    void takeOver(Scheme& former);
    // Whether everything that the scheme names exists, and its aliases and mappings are in force.
    // Looks are not checked.
    bool resourcesLoaded() const;

    // The single steps of loadResources() and unloadResources().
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
    // Nothing is loaded for window modules, because the System registers all window classes itself.
    std::vector<UIModule> d_windowModules;
    std::vector<AliasMapping> d_aliasMappings;
    std::vector<SkinMapping> d_skinMappings;
    bool d_loaded = false;  // false: the destructor unloads nothing
    static String d_defaultResourceGroup;
};

}  // namespace GUI
