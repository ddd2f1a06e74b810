#pragma once

#include <vector>

#include "GUI/include/String.h"
#include "GUI/include/WindowFactoryManager.h"

namespace GUI {

// A file that names everything a whole appearance needs: imagesets, fonts, looks, the renderers
// that draw the looks, and window types that combine these.
class Scheme {
public:
    struct LoadableUIElement {
        // Imagesets and fonts: the name that the file must give them; empty: any. An imageset made
        // from a picture gets this name; empty: the file's name. Looks ignore it.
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

    // Loads everything that can be loaded, and then throws the first failure.
    void loadResources();
    // Looks are not unloaded. Fonts and imagesets stay alive for the windows that use them.
    void unloadResources();
    // Makes this scheme responsible for the fonts and imagesets that both schemes load from the
    // same files. The former scheme will then not unload them.
    void takeOver(Scheme& former);
    bool resourcesLoaded() const;  // whether everything but the looks exists

    // The single steps of loading and unloading, in the order in which resources are loaded.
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
    // Nothing is loaded for these: the System has all window classes.
    std::vector<UIModule> d_windowModules;
    std::vector<AliasMapping> d_aliasMappings;
    std::vector<SkinMapping> d_skinMappings;
    bool d_loaded = false;  // false: the destructor unloads nothing
    static String d_defaultResourceGroup;
};

}  // namespace GUI
