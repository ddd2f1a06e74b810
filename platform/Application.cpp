/*
 * Remembers the newest application object, and passes the frame interval to both the Director and
 * the Java renderer.
 */
#include "platform/Application.h"

#include "platform/Director.h"
#include "platform/JavaBridge.h"

namespace platform {
namespace {

Application* currentApplication = nullptr;

}  // namespace

Application::Application() {
    currentApplication = this;
}

Application::~Application() {
    // An older object that is destroyed late must not clear the pointer to a newer one.
    if (currentApplication == this) currentApplication = nullptr;
}

Application* Application::current() {
    return currentApplication;
}

void Application::setAnimationInterval(double seconds) {
    Director::instance().setAnimationInterval(seconds);
    JavaMethod<void(float)>(RendererClass, "setAnimationInterval")(static_cast<float>(seconds));
}

}  // namespace platform
