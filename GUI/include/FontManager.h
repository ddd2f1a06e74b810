#pragma once

#include <iosfwd>

#include "GUI/include/Font.h"
#include "GUI/include/NamedXMLResourceManager.h"
#include "GUI/include/ResourceXMLHandler.h"
#include "GUI/include/Singleton.h"

namespace GUI {

// Reads a font file: a Font element, which holds a Mapping element for each glyph of a pixmap font.
class Font_xmlHandler : public ResourceXMLHandler<Font> {
public:
    // An empty group means the default group for fonts.
    Font_xmlHandler(const String& fileName, const String& resourceGroup);

    void elementStart(const String& element, const XMLAttributes& attributes) override;
    void elementEnd(const String& element) override;

private:
    void elementMappingStart(const XMLAttributes& attributes);
};

// Owns the fonts. The first font that is added becomes the System's default font.
class FontManager : public NamedXMLResourceManager<Font, Font_xmlHandler>,
                    public Singleton<FontManager> {
public:
    FontManager();
    ~FontManager() override;

    Font& createFreeTypeFont(const String& name, float pointSize, bool antiAliased,
                             const String& fontFile, const String& resourceGroup = String(),
                             bool autoScaled = false,
                             const Size& nativeResolution = Font::DefaultNativeResolution,
                             XMLResourceExistsAction action = ExistsActionReturn);
    Font& createPixmapFont(const String& name, const String& imagesetFile,
                           const String& resourceGroup = String(), bool autoScaled = false,
                           const Size& nativeResolution = Font::DefaultNativeResolution,
                           XMLResourceExistsAction action = ExistsActionReturn);

    // Null if there is no such font. The log reports that once.
    Font* findForDrawing(const String& name) const;

    void notifyDisplaySizeChanged(const Size& size);
    void updateAllFont();  // also updates replaced and unloaded fonts
    // ImagesetManager::UpdateTextureState() calls this after a frame. Each replaced or unloaded
    // FreeTypeFont frees its glyphs if the frame drew none of them.
    void UpdateTextureState();
    void writeFontToStream(const String& name, std::ostream& stream) const;

    const Image* d_underlineImage = nullptr;  // set by the game; without it nothing is underlined

private:
    void doPostObjectAdditionAction(Font& font) override;
};

}  // namespace GUI
