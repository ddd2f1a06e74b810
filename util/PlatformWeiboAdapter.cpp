/*
 * Passes posts and the request for a screenshot on to Java methods, after converting wide texts to
 * UTF-8.
 */
#include "util/PlatformWeiboAdapter.h"

#include "platform/JavaBridge.h"
#include "util/StringCover.h"

using platform::JavaMethod;

namespace {

// JNI expects slashes between the packages. The name must match the Java class, and cutOutImage()
// uses a different one.
constexpr const char* JavaClass = "com/kestrom/orvel/dravel/WeiBoAdapter";

}  // namespace

void PlatformWeiboAdapter::sendWeibo(const std::wstring& text) {
    JavaMethod<void(std::string)>(JavaClass, "sendWeibo")(ws2s(text));
}

void PlatformWeiboAdapter::repostWeibo(const std::wstring& text, const std::wstring& post) {
    JavaMethod<void(std::string, std::string)>(JavaClass, "repostWeibo")(ws2s(text), ws2s(post));
}

void PlatformWeiboAdapter::cutOutImage() {
    JavaMethod<void()>("com/kestrom/orvel/engine/GLSurfaceViewScreenShotUtil", "startScreenShot")();
}
