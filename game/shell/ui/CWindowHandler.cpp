#include "game/shell/ui/CWindowHandler.h"

#include "GUI/include/elements/PushButton.h"
#include "GUI/include/Exceptions.h"
#include "GUI/include/ResourceProvider.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"

namespace {

using Handlers = std::vector<std::unique_ptr<CWindowHandler>>;

Handlers& retired() {
    static Handlers handlers;
    return handlers;
}

}  // namespace

void CWindowHandler::Load(const GUI::String& layout, const GUI::String& prefix) {
    m_prefix = prefix;
    m_pWindow = GUI::WindowManager::getSingleton().loadWindowLayout(layout, prefix);
    if (!m_pWindow) throw GUI::InvalidRequestException(layout + " holds no window");
}

void CWindowHandler::Unload() {
    if (m_pWindow) GUI::WindowManager::getSingleton().destroyWindow(GetWindow());
}

GUI::Window* CWindowHandler::Child(const GUI::String& name) const {
    return GUI::WindowManager::getSingleton().getWindow(m_prefix + name);
}

std::wstring CWindowHandler::Text(const GUI::String& name) const {
    return GUI::PFSResourceProvider::GUIStringToWString(Child(name)->getText());
}

const GUI::String& CWindowHandler::ClickEvent(const GUI::Window& window) {
    return window.testClassName("PushButton") ? GUI::PushButton::EventClicked
                                              : GUI::Window::EventMouseClick;
}

void Retire(std::unique_ptr<CWindowHandler> handler) {
    handler->m_connections.clear();
    handler->m_observers.clear();
    handler->m_messages.clear();
    retired().push_back(std::move(handler));
}

void DeleteRetired() {
    while (!retired().empty()) Handlers().swap(retired());  // a dialog retires its rows
}
