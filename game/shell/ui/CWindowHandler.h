#pragma once

#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "game/shell/CBroadcastEvent.h"
#include "GUI/include/Event.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowRef.h"
#include "protocols/Handlers.h"

// The base class of the code behind one layout, such as a dialog or a row of a list. It finds the
// layout's windows by name. Until its window is destroyed, it receives events of windows, changes
// of the role's data and messages of the server.
//
//     OnClick("msglist/background/titleback/song", &CMsglistDlg::HandleSongAllTiClick);
//     On(m_tabs[tab], GUI::GroupButton::EventSelectStateChanged,
//        &CMsglistDlg::HandleSelectMsgType);
//     On(MainRole().m_eventDayChange, &CMsglistDlg::AskForList);
//     On([this](const friends::SDelFriend& gone) { DelFriend(gone.roleId); });
//     On<friends::SFriendList>(&CMsglistDlg::Refresh);  // Refresh() takes nothing
//
// A handler is a member function or a lambda. It takes nothing, or the event or message, such as a
// const GUI::WindowEventArgs&. Bind each handler only once, after the layout is loaded: one that is
// bound twice is called twice.
class CWindowHandler {
public:
    CWindowHandler() = default;
    CWindowHandler(const CWindowHandler&) = delete;
    CWindowHandler& operator=(const CWindowHandler&) = delete;
    virtual ~CWindowHandler() = default;

    GUI::Window* GetWindow() const { return m_pWindow.get(); }  // the layout's root
    void Unload();  // destroys the window, if there is one

protected:
    // Loads the layout; throws when it is missing. The prefix is added to the names of all its
    // windows. If one of these names is taken, "+" is put before the prefix until all names are
    // free.
    void Load(const GUI::String& layout, const GUI::String& prefix);
    virtual void OnWindowDestroyed() {}  // called while the window and its children still exist
    // Subscribes to the window's destruction. To be called again after the window's events were
    // cleared.
    void WatchWindow();

    // A window by its name in the layout. Throws when there is none, or when it has another type.
    GUI::Window* Child(const GUI::String& name) const;
    template <class T> T* Child(const GUI::String& name) const {
        T* const window = dynamic_cast<T*>(Child(name));
        if (!window) ThrowWrongType(name);
        return window;
    }
    // Like Child(), but null when there is none, or when it has another type.
    GUI::Window* FindChild(const GUI::String& name) const;
    template <class T> T* FindChild(const GUI::String& name) const {
        return dynamic_cast<T*>(FindChild(name));
    }

    std::wstring Text(const GUI::String& name) const;  // the text of the window with this name
    // Shows or hides an explanation, such as why a list is empty, if the layout has that window.
    void ShowNote(const GUI::String& name, bool shown) const;

    // Calls the handler after a tap on the window, whatever its type.
    template <class Handler> void OnClick(GUI::Window* window, Handler handler) {
        On(window, ClickEvent(*window), handler);
    }
    template <class Handler> void OnClick(const GUI::String& name, Handler handler) {
        OnClick(Child(name), handler);
    }
    // The event counts as handled, unless the handler returns false.
    template <class Handler>
    void On(GUI::EventSet* source, const GUI::String& event, Handler handler) {
        Bind(*source, event, AsListener(Callable(handler)));
    }
    template <class Handler> void On(CBroadcastEvent& event, Handler handler) {
        Bind(event.Observe(Callable(handler)));
    }
    // For an event that may fire many times in a row, such as a change of items: calls the handler
    // a single time for all of them, when the window is next updated.
    template <class Handler> void OnceAFrame(CBroadcastEvent& event, Handler handler) {
        const auto isDue = std::make_shared<bool>(false);
        On(event, [isDue] { *isDue = true; });
        On(GetWindow(), GUI::Window::EventWindowUpdated, [isDue, call = Callable(handler)] {
            if (std::exchange(*isDue, false)) call();
        });
    }
    // Calls the handler for each message of the type that it takes, or of the type `Message` if it
    // takes nothing. The role's data has already been updated by then.
    template <class Message = void, class Handler> void On(Handler handler) {
        BindMessage<Message>(Callable(handler));
    }

    // Wraps a function that is called later, such as the handler of a box's button. It does nothing
    // once the window has been destroyed.
    template <class Call> auto WhileOpen(Call call) const {
        return
            [window = m_pWindow, call](auto&... arguments) -> decltype(void(call(arguments...))) {
                if (window) call(arguments...);
            };
    }

    GUI::WindowRef<> m_pWindow;  // null once the window is destroyed

private:
    using Listener = std::function<bool(const GUI::EventArgs&)>;

    using Binding = std::shared_ptr<const void>;  // destroying it ends the subscription

    // Converts any handler into a std::function.
    template <class T, class Result, class... Arguments>
    std::function<Result(Arguments...)> Callable(Result (T::*handler)(Arguments...)) {
        return [object = static_cast<T*>(this), handler](Arguments... arguments) {
            return (object->*handler)(arguments...);
        };
    }
    template <class T, class Result, class... Arguments>
    std::function<Result(Arguments...)> Callable(Result (T::*handler)(Arguments...) const) {
        return [object = static_cast<T*>(this), handler](Arguments... arguments) {
            return (object->*handler)(arguments...);
        };
    }
    template <class Call> static auto Callable(Call call) { return std::function(call); }

    template <class Result, class... Arguments>
    static Listener AsListener(std::function<Result(Arguments...)> call) {
        return [call]([[maybe_unused]] const GUI::EventArgs& e) {
            if constexpr (std::is_same_v<Result, bool>) {
                return call(static_cast<Arguments>(e)...);
            } else {
                call(static_cast<Arguments>(e)...);
                return true;
            }
        };
    }

    template <class, class Result, class Message>
    void BindMessage(std::function<Result(const Message&)> call) {
        Bind(dravel::gsp::onMessage<Message>(call));
    }
    template <class Message, class Result> void BindMessage(std::function<Result()> call) {
        BindMessage<Message>(std::function([call](const Message&) { call(); }));
    }

    void Bind(GUI::EventSet& source, const GUI::String& event, Listener listener);
    void Bind(Binding binding) {
        if (!m_bSilent) m_bindings.push_back(std::move(binding));
    }
    void FallSilent();
    void HandleDestruction();
    [[noreturn]] void ThrowWrongType(const GUI::String& name) const;
    static const GUI::String& ClickEvent(const GUI::Window& window);

    friend void Retire(std::unique_ptr<CWindowHandler> handler);

    GUI::String m_prefix;
    GUI::Event::ScopedConnection m_destruction;
    std::vector<Binding> m_bindings;
    bool m_bSilent = false;  // the window is destroyed; nothing new is bound
};

// Ends the bindings of an object that may be in the middle of a handler, and deletes it before the
// next frame is drawn.
void Retire(std::unique_ptr<CWindowHandler> handler);
void DeleteRetired();
