#pragma once

#include <vector>

#include "GUI/include/Font.h"
#include "GUI/include/Imageset.h"

namespace GUI {

// A font file whose characters are rendered when they are first needed, into textures that fill up
// gradually. The file stays open for that.
class FreeTypeFont : public Font {
public:
    FreeTypeFont(const String& name, float pointSize, bool antiAliased, const String& fontFile,
                 const String& resourceGroup, bool autoScaled, const Size& nativeResolution);
    ~FreeTypeFont() override;

    float getPointSize() const { return d_pointSize; }
    void setPointSize(float size);
    bool isAntiAliased() const { return d_antiAliased; }
    void setAntiAliased(bool setting);

    void updateFont() override;
    void releaseUnseenGlyphs() override;

private:
    class Face;
    class Atlas;

    FontGlyph* makeGlyph(utf32 codepoint) override;
    void uploadGlyphs() override;
    void writeXMLToStream_impl(XMLSerializer& xml) const override;

    const Image* rasterise(utf32 codepoint);
    void addAtlas(utf32 codepoint);

    float d_pointSize;
    bool d_antiAliased;
    std::unique_ptr<Face> d_face;
    std::vector<std::unique_ptr<Atlas>> d_atlases;  // new characters go into the last one
};

}  // namespace GUI
