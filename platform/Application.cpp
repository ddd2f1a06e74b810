#include "platform/Application.h"

#include "platform/Director.h"

namespace platform {
namespace {

Application* currentApplication = nullptr;

}  // namespace

Application::Application() {
    currentApplication = this;
}

Application::~Application() {
    if (currentApplication == this) currentApplication = nullptr;
}

Application* Application::current() {
    return currentApplication;
}

void Application::setAnimationInterval(double seconds) {
    Director::instance().setAnimationInterval(seconds);
}

}  // namespace platform
