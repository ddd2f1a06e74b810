#pragma once

#include "GUI/include/Font.h"

namespace GUI {

class Imageset;

// A font whose characters are images of an imageset, mapped one by one.
class PixmapFont : public Font {
public:
    // In the resource group "*" the file is the name of an imageset that is there already.
    PixmapFont(const String& name, const String& imagesetFile, const String& resourceGroup,
               bool autoScaled, const Size& nativeResolution);
    ~PixmapFont() override;

    // Another imageset has other glyphs: they are to be mapped again.
    void setImageset(const String& name);
    const Imageset* getImageset() const { return d_glyphImages; }

    // An advance of -1 is the width of the image.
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
    float d_advanceScaling = 1;  // that the advances have already
};

}  // namespace GUI
