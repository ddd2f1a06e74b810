#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/shell/CBroadcastEvent.h"
#include "GUI/include/Event.h"
#include "GUI/include/String.h"
#include "GUI/include/WindowRef.h"
#include "protocols/Handlers.h"

// The code behind the windows of one layout, such as a dialog or a row of a list: finds them by
// their names there, and hears their events, the role's data and the server until it is retired.
class CWindowHandler {
public:
    CWindowHandler() = default;
    CWindowHandler(const CWindowHandler&) = delete;
    CWindowHandler& operator=(const CWindowHandler&) = delete;
    virtual ~CWindowHandler() = default;

    GUI::Window* GetWindow() const { return m_pWindow.get(); }  // the layout's root
    void Unload();                                              // destroys it, if it is there

protected:
    // Throws without such a layout. The prefix comes before the names of its windows.
    void Load(const GUI::String& layout, const GUI::String& prefix);

    // A window by its name in the layout. Throws when the layout lacks it.
    GUI::Window* Child(const GUI::String& name) const;
    template <class T> T* Child(const GUI::String& name) const {
        return static_cast<T*>(Child(name));
    }

    std::wstring Text(const GUI::String& name) const;  // that the window shows

    // Calls a member function when the window is tapped, or when the event fires: a void handler(),
    // or one that takes the event's arguments, such as const GUI::WindowEventArgs&.
    template <class Handler> void OnClick(const GUI::String& name, Handler handler) {
        GUI::Window* const window = Child(name);
        On(window, ClickEvent(*window), handler);
    }
    template <class T, class Result, class... Arguments>
    void On(GUI::EventSet* source, const GUI::String& event, Result (T::*handler)(Arguments...)) {
        m_connections.emplace_back(
            source->subscribeEvent(event, GUI::SubscriberSlot(handler, static_cast<T*>(this))));
    }
    template <class T> void On(CBroadcastEvent& event, void (T::*handler)()) {
        m_observers.push_back(event.Observe(static_cast<T*>(this), handler));
    }
    // Calls it with each message of its class that the server sends.
    template <class T, class Message> void On(void (T::*handler)(const Message&)) {
        m_messages.push_back(
            dravel::gsp::onMessage<Message>([this, handler](const Message& message) {
                (static_cast<T*>(this)->*handler)(message);
            }));
    }

    // For what others call later, such as the answer of a box: nothing once the window has gone.
    template <class Call> auto WhileOpen(Call call) const {
        return [window = m_pWindow, call] {
            if (window) call();
        };
    }

    GUI::WindowRef<> m_pWindow;  // none once it is destroyed

private:
    static const GUI::String& ClickEvent(const GUI::Window& window);

    friend void Retire(std::unique_ptr<CWindowHandler> handler);

    GUI::String m_prefix;
    std::vector<GUI::Event::ScopedConnection> m_connections;
    std::vector<CBroadcastEvent::Observer> m_observers;
    std::vector<dravel::gsp::MessageBinding> m_messages;
};

// Lets one go that may be in the middle of a handler: it hears no more, and is deleted before the
// next frame is drawn.
void Retire(std::unique_ptr<CWindowHandler> handler);
void DeleteRetired();
