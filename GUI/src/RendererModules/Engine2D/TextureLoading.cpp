/*
 * Loads pictures in two queued tasks, one that reads the file and one that decodes it. The second
 * fills the PictureRequest that requestPicture() has returned, and sets `done` when the picture
 * may be taken. The tasks hold the request only weakly, so whoever drops it cancels the work.
 * readPicture() does without tasks and loads during the call.
 */
#include "GUI/src/RendererModules/Engine2D/TextureLoading.h"

#include "GUI/include/CGUITaskManager.h"
#include "GUI/include/ImageCodec.h"
#include "GUI/include/Logger.h"
#include "GUI/include/ResourceProvider.h"
#include "GUI/include/System.h"
#include "platform/BlockDecoders.h"
#include "platform/Guard.h"

namespace GUI {

namespace {

// The values that the two tasks need: one task reads the file, the other decodes it. The provider
// and the codec exist until the loader thread has ended.
struct PictureFile {
    String name;
    String group;
    const unsigned driverForms;
    ResourceProvider& provider;
    const ImageCodec& codec;
    std::weak_ptr<PictureRequest> request;
};

class CParseImageTask : public ITask {
public:
    CParseImageTask(PictureFile file, PFS::CImageData data)
        : d_file(std::move(file)), d_data(std::move(data)) {}

    void Run() override {
        // Keeps the request alive during the decoding, even if its texture is destroyed meanwhile.
        const std::shared_ptr<PictureRequest> request = d_file.request.lock();
        if (!request) return;
        const bool decoded = platform::guarded("picture", [&] {
            request->picture = d_file.codec.load(d_data);
            if (request->picture) decodeForDriver(*request->picture, d_file.driverForms);
        });
        // If decodeForDriver() fails, the picture from the codec is already set. It must not be
        // used in that state.
        if (!decoded) request->picture.reset();
        if (!request->picture) logLine(Errors, noPicture(d_file.codec, d_file.name));
        // This comes last, because finishLoading() reads the picture as soon as it sees `done`. It
        // is set after a failure too, or the texture would count as loading for ever.
        request->done = true;
    }

private:
    PictureFile d_file;
    PFS::CImageData d_data;
};

class CLoadFileTask : public ITask {
public:
    explicit CLoadFileTask(PictureFile file) : d_file(std::move(file)) {}

    void Run() override {
        if (d_file.request.expired()) return;
        PFS::CImageData data;
        // A failed read is not handled here. The second task is queued all the same, since only
        // that one sets `done`.
        platform::guarded("picture", [&] {
            d_file.provider.loadRawDataContainer(d_file.name, data, d_file.group);
        });
        // Moves d_file away, so the task can run only once.
        CGUITaskManager::GetInstancePtr()->QueueTask(
            std::make_unique<CParseImageTask>(std::move(d_file), std::move(data)));
    }

private:
    PictureFile d_file;
};

}  // namespace

// The caller must keep the returned pointer, because the tasks give up once the request is gone.
// The priority applies to reading the file, not to decoding it.
std::shared_ptr<PictureRequest> requestPicture(const String& fileName, const String& resourceGroup,
                                               FileVersion version, float priority,
                                               unsigned driverForms) {
    auto request = std::make_shared<PictureRequest>(fileName, resourceGroup, std::move(version));
    const System& system = System::getSingleton();
    PictureFile file{
        fileName, resourceGroup, driverForms, *system.getResourceProvider(), system.getImageCodec(),
        request};
    CGUITaskManager::GetInstancePtr()->QueueTask(std::make_unique<CLoadFileTask>(std::move(file)),
                                                 priority);
    return request;
}

std::optional<platform::Picture> readPicture(const String& fileName, const String& resourceGroup) {
    const System& system = System::getSingleton();
    PFS::CImageData file;
    system.getResourceProvider()->loadRawDataContainer(fileName, file, resourceGroup);
    return system.getImageCodec().load(file);
}

String noPicture(const ImageCodec& codec, const String& fileName) {
    return "Engine2DTexture::loadFromFile - " + codec.getIdentifierString() +
           " failed to load image '" + fileName + "'.";
}

}  // namespace GUI
