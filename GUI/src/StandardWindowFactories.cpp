#include "GUI/include/elements/CompnentTip.h"
#include "GUI/include/elements/Editbox.h"
#include "GUI/include/elements/Tooltip.h"
#include "GUI/include/WindowFactoryManager.h"

namespace GUI {

void addStandardWindowFactories() {
    WindowFactoryManager& factories = WindowFactoryManager::getSingleton();
    factories.addFactory<Window>("DefaultWindow");
    factories.addFactory<CompnentTip>();
    factories.addFactory<Editbox>();
    factories.addFactory<Tooltip>();
}

}  // namespace GUI
