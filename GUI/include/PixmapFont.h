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

    // Removes all mappings, because they refer to images of the former imageset.
    void setImageset(const String& name);
    const Imageset* getImageset() const { return d_glyphImages; }

    // `advance` is the distance from the start of the character to the next one; -1: to the right
    // edge of the image. Don't use -1 in an auto-scaled font, because that distance would be scaled
    // twice.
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
