#pragma once

#include <iosfwd>

#include "GUI/include/Imageset.h"
#include "GUI/include/NamedXMLResourceManager.h"
#include "GUI/include/ResourceXMLHandler.h"
#include "GUI/include/Singleton.h"

namespace GUI {

// Reads an imageset file: an Imageset element with an Image element for each image.
class Imageset_xmlHandler : public ResourceXMLHandler<Imageset> {
public:
    // An empty group stands for the imagesets' default one.
    Imageset_xmlHandler(const String& fileName, const String& resourceGroup);

    void elementStart(const String& element, const XMLAttributes& attributes) override;
    void elementEnd(const String& element) override;

private:
    void elementImagesetStart(const XMLAttributes& attributes);
    void elementImageStart(const XMLAttributes& attributes);
};

class ImagesetManager : public NamedXMLResourceManager<Imageset, Imageset_xmlHandler>,
                        public Singleton<ImagesetManager> {
public:
    ImagesetManager();
    ~ImagesetManager() override;

    // Without images; whoever makes them defines their images.
    using NamedXMLResourceManager::create;
    Imageset& create(const String& name, Texture& texture,
                     XMLResourceExistsAction action = ExistsActionReturn);
    Imageset& createFromImageFile(const String& name, const String& fileName,
                                  const String& resourceGroup = String(),
                                  XMLResourceExistsAction action = ExistsActionReturn);

    // Without the imageset or the image the first throws, and the second answers null.
    const Image& getImage(const String& imageset, const String& image) const {
        return get(imageset).getImage(image);
    }
    const Image* findImage(const String& imageset, const String& image) const;

    void notifyDisplaySizeChanged(const Size& size);
    void writeImagesetToStream(const String& name, std::ostream& stream) const;

    // After each frame's drawing: textures that it did not need go.
    void UpdateTextureState();
    // After a lost context: all textures that come from files go, and are asked for again when they
    // are next drawn.
    void CleanUPTextureState();

private:
    void endFrame();
};

}  // namespace GUI
