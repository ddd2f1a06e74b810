/*
 * Ties a handler object's subscriptions to the life of its layout's window. Load() picks a free
 * prefix, builds the windows and watches the root; Bind() then collects subscriptions that end
 * when their Binding is destroyed. The window's destruction or Retire() makes the object fall
 * silent, which drops them all. Retired objects wait in one shared list until DeleteRetired(), so
 * a handler can finish before its object is deleted.
 */
#include "game/shell/ui/CWindowHandler.h"

#include "GUI/include/elements/PushButton.h"
#include "GUI/include/Exceptions.h"
#include "GUI/include/ResourceProvider.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"
#include "GUI/include/XMLHandler.h"

namespace {

using Handlers = std::vector<std::unique_ptr<CWindowHandler>>;

Handlers& Retired() {
    static Handlers handlers;
    return handlers;
}

// `call` may end the subscription, so the listener keeps itself alive while `call` runs.
struct WindowListener : std::enable_shared_from_this<WindowListener> {
    bool Hear(const GUI::EventArgs& e) { return shared_from_this()->call(e); }

    std::function<bool(const GUI::EventArgs&)> call;
};

// Reads the layout's XML without building windows, and looks up each window name with the prefix
// in front.
bool NamesAreTaken(const GUI::String& layout, const GUI::String& prefix) {
    struct Search : GUI::XMLHandler {
        void elementStart(const GUI::String& element, const GUI::XMLAttributes& of) override {
            const GUI::String* const name = element == "Window" ? of.find("Name") : nullptr;
            found |= name && GUI::WindowManager::getSingleton().isWindowPresent(prefix + *name);
        }
        GUI::String prefix;
        bool found = false;
    } search;
    search.prefix = prefix;
    GUI::System::getSingleton().getXMLParser().parseXMLFile(
        search, layout, GUI::WindowManager::GUILayoutSchemaName,
        GUI::WindowManager::getDefaultResourceGroup());
    return search.found;
}

}  // namespace

void CWindowHandler::Load(const GUI::String& layout, const GUI::String& prefix) {
    // With the prefix "a/", a second copy of a layout gets "+a/" and a third "++a/". Child() adds
    // m_prefix, so callers use the plain names.
    m_prefix = prefix;
    while (NamesAreTaken(layout, m_prefix)) m_prefix = "+" + m_prefix;
    m_pWindow = GUI::WindowManager::getSingleton().loadWindowLayout(layout, m_prefix);
    if (!m_pWindow) throw GUI::InvalidRequestException(layout + " holds no window");
    // FallSilent() may have set this for an earlier window; Bind() would then keep nothing for the
    // new one.
    m_bSilent = false;
    WatchWindow();
}

void CWindowHandler::WatchWindow() {
    // Kept apart from m_bindings, so FallSilent() does not end this subscription.
    m_destruction = m_pWindow->subscribeEvent(GUI::Window::EventDestructionStarted,
                                              {&CWindowHandler::HandleDestruction, this});
}

void CWindowHandler::HandleDestruction() {
    // Comes first, so that no bound handler is left when OnWindowDestroyed() runs.
    FallSilent();
    OnWindowDestroyed();
}

void CWindowHandler::Unload() {
    if (m_pWindow) GUI::WindowManager::getSingleton().destroyWindow(GetWindow());
}

GUI::Window* CWindowHandler::Child(const GUI::String& name) const {
    return GUI::WindowManager::getSingleton().getWindow(m_prefix + name);
}

GUI::Window* CWindowHandler::FindChild(const GUI::String& name) const {
    return GUI::WindowManager::getSingleton().findWindow(m_prefix + name);
}

void CWindowHandler::ThrowWrongType(const GUI::String& name) const {
    throw GUI::InvalidRequestException(m_prefix + name + " cannot be of the type " +
                                       Child(name)->getType());
}

std::wstring CWindowHandler::Text(const GUI::String& name) const {
    return GUI::PFSResourceProvider::GUIStringToWString(Child(name)->getText());
}

void CWindowHandler::ShowNote(const GUI::String& name, bool shown) const {
    if (GUI::Window* const note = FindChild(name)) note->setVisible(shown);
}

void CWindowHandler::Bind(GUI::EventSet& source, const GUI::String& event, Listener listener) {
    const auto held = std::make_shared<WindowListener>();
    held->call = std::move(listener);
    const auto connection = source.subscribeEvent(event, {&WindowListener::Hear, held.get()});
    // The event source has only a raw pointer to the listener; the deleter's copy of `held` keeps
    // it alive. Destroying the last Binding disconnects first, then lets the listener go. When the
    // object is silent, the Binding is not stored, so the new subscription ends at once.
    Bind(Binding(held.get(), [held, connection](const void*) { connection->disconnect(); }));
}

void CWindowHandler::FallSilent() {
    // Set before clearing, so that nothing can be added meanwhile.
    m_bSilent = true;
    m_bindings.clear();
}

const GUI::String& CWindowHandler::ClickEvent(const GUI::Window& window) {
    return window.testClassName("PushButton") ? GUI::PushButton::EventClicked
                                              : GUI::Window::EventMouseClick;
}

void Retire(std::unique_ptr<CWindowHandler> handler) {
    handler->FallSilent();
    Retired().push_back(std::move(handler));
}

// The swap empties the shared list before the destructors run, so they can call Retire() safely. A
// dialog with three rows takes two rounds: the first deletes the dialog, the second its rows.
void DeleteRetired() {
    while (!Retired().empty()) Handlers().swap(Retired());  // deleting a dialog retires its rows
}
