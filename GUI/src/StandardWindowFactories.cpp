#include "GUI/include/elements/Tooltip.h"
#include "GUI/include/WindowFactoryManager.h"

namespace GUI {

void addStandardWindowFactories() {
    WindowFactoryManager& factories = WindowFactoryManager::getSingleton();
    factories.addFactory<Window>("DefaultWindow");
    factories.addFactory<Tooltip>();
}

}  // namespace GUI
