#pragma once
// Properties that fit every window, but that none has until it is given them with addProperty():
// layouts cannot set them otherwise.
#include "GUI/include/MemberProperty.h"
#include "GUI/include/Window.h"

namespace GUI::WindowProperties {

// "ID", "Rotation", "UnifiedPosition" and their like; null for any other name.
Property* findOptional(const String& name);

// Properties that no window has by itself: whoever wants one makes it, under any name.
using WindowDieTime = MemberProperty<&Window::getDieTime, &Window::setDieTime>;

}  // namespace GUI::WindowProperties
