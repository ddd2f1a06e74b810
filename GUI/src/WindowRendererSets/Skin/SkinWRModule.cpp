#include "GUI/include/WindowRendererModule.h"

namespace GUI {

// Each renderer class has a row here: WindowRendererModule::of<SkinButton>("Skin/Button").
const WindowRendererModule& getWindowRendererModule() {
    static const WindowRendererModule module({});
    return module;
}

}  // namespace GUI
