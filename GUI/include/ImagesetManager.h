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
    // An empty group means the default group for imagesets.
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

    // An imageset that is created from a texture or an image file has no images yet. Add them with
    // defineImage().
    using NamedXMLResourceManager::create;
    Imageset& create(const String& name, Texture& texture,
                     XMLResourceExistsAction action = ExistsActionReturn);
    Imageset& createFromImageFile(const String& name, const String& fileName,
                                  const String& resourceGroup = String(),
                                  XMLResourceExistsAction action = ExistsActionReturn);

    // If the imageset or the image does not exist, getImage() throws and findImage() returns null.
    const Image& getImage(const String& imageset, const String& image) const {
        return get(imageset).getImage(image);
    }
    const Image* findImage(const String& imageset, const String& image) const;

    void notifyDisplaySizeChanged(const Size& size);
    void writeImagesetToStream(const String& name, std::ostream& stream) const;

    // Call it after each frame. Releases the textures that imagesets have loaded from files and
    // that the frame did not need, except a few that stay loaded.
    void UpdateTextureState();
    // If called between two frames, releases all textures that imagesets have loaded from files.
    // Invalidate the windows afterwards, so that they load the textures again.
    void CleanUPTextureState();

private:
    void endFrame();
};

}  // namespace GUI
