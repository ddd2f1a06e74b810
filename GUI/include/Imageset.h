#pragma once

#include <map>

#include "GUI/include/Image.h"

namespace GUI {

class Texture;

// One texture that is cut into named images. A texture that comes from a file is loaded when one of
// its images is first drawn, and released after a frame that did not need it. A few textures stay
// loaded.
class Imageset {
public:
    Imageset(const String& name, const String& textureFile, const String& resourceGroup);
    Imageset(const String& name, Texture& texture);
    ~Imageset();
    Imageset(const Imageset&) = delete;
    Imageset& operator=(const Imageset&) = delete;

    const String& getName() const { return d_name; }
    const String& getTextureFile() const { return d_textureFile; }
    Texture* getTexture() const { return d_texture; }
    void setTexture(Texture* texture);
    void unload();

    const Image& getImage(const String& name) const;  // throws for an unknown name
    const Image* findImage(const String& name) const;
    bool isImageDefined(const String& name) const { return findImage(name) != nullptr; }
    const std::map<String, Image, String::FastLessCompare>& getIterator() const { return d_images; }
    // The first and last name in the order of getIterator(); empty if there are no images.
    String GetFirstImageName() const {
        return d_images.empty() ? String() : d_images.begin()->first;
    }
    String GetEndImageName() const {
        return d_images.empty() ? String() : d_images.rbegin()->first;
    }
    void defineImage(const String& name, const Rect& area, const Vector2& offset);
    void undefineImage(const String& name) { d_images.erase(name); }
    void undefineAllImages() { d_images.clear(); }

    void setAutoLoadTexture(bool setting) { d_autoLoadTexture = setting; }
    bool isAutoScaled() const { return d_autoScaled; }
    void setAutoScalingEnabled(bool setting);
    void setNativeResolution(const Size& size);
    const Size& getNativeResolution() const { return d_nativeResolution; }
    void notifyDisplaySizeChanged(const Size& size);

    void draw(GeometryBuffer& buffer, const Rect& source, const Rect& destination, const Rect* clip,
              const ColourRect& colours, QuadSplitMode mode) const;

    // These release the texture if it comes from a file and the current frame has not needed it.
    // UpdateTextureState() does nothing after setAutoLoadTexture(false), nor for a few textures
    // that are often needed.
    void UpdateTextureState();
    void cleanUpTextureState();

    void writeXMLToStream(XMLSerializer& xml) const;

    static void setDefaultResourceGroup(const String& group) { d_defaultResourceGroup = group; }
    static const String& getDefaultResourceGroup() { return d_defaultResourceGroup; }

private:
    Vector2 imageScaling() const;
    void updateImageScalingFactors();
    void requestTexture(float priority) const;
    void releaseTexture();

    String d_name;
    std::map<String, Image, String::FastLessCompare> d_images;
    mutable Texture* d_texture = nullptr;
    String d_textureFile;
    // If loading has failed, the texture is not requested again before unload().
    mutable bool d_textureFailed = false;
    bool d_autoLoadTexture = true;
    bool d_autoScaled = false;
    Vector2 d_scaling{1, 1};
    Size d_nativeResolution{800, 600};
    static String d_defaultResourceGroup;
};

}  // namespace GUI
