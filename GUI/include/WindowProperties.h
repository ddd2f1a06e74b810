#pragma once
// Properties that any window can have, but that none has by default. Layouts can set them only
// after addProperty().
#include "GUI/include/MemberProperty.h"
#include "GUI/include/Window.h"

namespace GUI::WindowProperties {

// The property of this name, such as "ID", "Rotation" or "UnifiedPosition"; null for an unknown
// name.
Property* findOptional(const String& name);

// The type of a property for getDieTime(), a countdown in seconds. No window has it by default.
using WindowDieTime = MemberProperty<&Window::getDieTime, &Window::setDieTime>;

}  // namespace GUI::WindowProperties
