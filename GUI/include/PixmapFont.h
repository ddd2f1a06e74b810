#pragma once

#include "GUI/include/Font.h"

namespace GUI {

class Imageset;

// A font whose characters are images of an imageset. defineMapping() gives each character its
// image.
class PixmapFont : public Font {
public:
    // If the resource group is "*", the file name is the name of an imageset that already exists.
    PixmapFont(const String& name, const String& imagesetFile, const String& resourceGroup,
               bool autoScaled, const Size& nativeResolution);
    ~PixmapFont() override;

    // Removes all mappings, because the other imageset has other images.
    void setImageset(const String& name);
    const Imageset* getImageset() const { return d_glyphImages; }

    // An advance of -1 stands for the distance to the right edge of the image. That is exact only
    // if the font is not scaled.
    void defineMapping(utf32 codepoint, const String& image, float advance);

    void updateFont() override;

protected:
    void writeXMLToStream_impl(XMLSerializer& xml) const override;

private:
    void loadImageset();
    void releaseImageset();
    void addToLine(utf32 codepoint, const Image& image);

    Imageset* d_glyphImages = nullptr;
    bool d_ownsImageset = false;
    float d_advanceScaling = 1;  // the advances are already scaled by this
};

}  // namespace GUI
