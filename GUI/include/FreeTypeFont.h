#pragma once

#include <vector>

#include "GUI/include/Font.h"
#include "GUI/include/Imageset.h"

namespace GUI {

// A font file whose characters become pictures when they are first needed: those up to 255 all at
// once, the others one by one, into textures that are filled up bit by bit. The file stays open and
// is never read whole.
class FreeTypeFont : public Font {
public:
    FreeTypeFont(const String& name, float pointSize, bool antiAliased, const String& fontFile,
                 const String& resourceGroup, bool autoScaled, const Size& nativeResolution);
    ~FreeTypeFont() override;

    float getPointSize() const { return d_pointSize; }
    void setPointSize(float size);
    bool isAntiAliased() const { return d_antiAliased; }
    void setAntiAliased(bool setting);

    FontGlyph* getGlyphData(utf32 codepoint) override;
    void updateFont() override;

protected:
    void writeXMLToStream_impl(XMLSerializer& xml) const override;

private:
    class Face;
    class Atlas;

    void free();
    void measureLatin();
    void rasteriseLatin();
    FontGlyph* rasterise(utf32 codepoint);

    float d_pointSize;
    bool d_antiAliased;
    std::unique_ptr<Face> d_face;
    std::vector<std::unique_ptr<Atlas>> d_atlases;  // the last one is being filled
    bool d_latinRasterised = false;
};

}  // namespace GUI
