#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "game/shell/CBroadcastEvent.h"
#include "GUI/include/Event.h"
#include "GUI/include/String.h"

namespace GUI {
class PushButton;
class Window;
}  // namespace GUI

enum DialogStyle : uint32_t {
    DS_AUTO_CLOSE = 0x01,   // closes itself after m_iAutoCloseTime
    DS_RIGHT_CLOSE = 0x08,  // the right button closes it; it can be dragged
    DS_FREE = 0x20,         // attaches itself
    DS_CENTRED = 0x80,
    DS_CLOSE_OTHERS = 0x100,
    DS_PERMANENT = 0x200,  // stays when others are closed
};

// The base of every screen: one layout, loaded under the root window, which opens and closes with
// its sounds and effects and is known to the user-interface manager.
//
// A dialog derives from CSingletonDialog and names its layout; see there how it is declared and
// shown. It ends with its window: it leaves its singleton, the registry and all events at once, its
// memory goes at the end of the frame. So a handler may close its own dialog, but starts nothing
// new on it afterwards.
class CDialog {
public:
    CDialog() = default;
    CDialog(const CDialog&) = delete;
    CDialog& operator=(const CDialog&) = delete;
    virtual ~CDialog() = default;

    virtual void OnClose();
    virtual void DestroyDialog() = 0;  // CSingletonDialog's
    virtual GUI::String GetLayoutFileName() const = 0;
    virtual void RefreshWhenReconnect() {}  // asks for its data anew
    virtual void CheckDisTimerCallBack() {}

    bool IsVisible() const;
    void SetVisible(bool show);
    GUI::PushButton* GetCloseBtn() const;  // of a frame window
    void RemoveWindowEvent();
    void setEscClose(bool setting);
    void setShowDropEffect(bool setting) { m_bShowDropEffect = setting; }

    GUI::Window* GetWindow() const { return m_pWindow; }

    // Set in constructors.
    uint32_t m_iStyle = DS_RIGHT_CLOSE | DS_CLOSE_OTHERS;
    uint32_t m_iAutoCloseTime = 0;  // milliseconds
    int m_eBGMusic = 1;             // started when it opens
    bool m_bEscClose = true;
    bool m_bRefreshWhenReconnect = false;  // instead of closing
    bool m_bHideOnClose = false;
    int m_iEnterWay = 0;  // how the dialog was reached

protected:
    // Loads the layout, attaches and registers it. Dialogs override it, call it first, and then
    // find their windows and subscribe to them. Whatever it throws ends the dialog.
    virtual void OnCreate() { OnCreate(nullptr, GUI::String()); }
    void OnCreate(GUI::Window* parent, const GUI::String& prefix);

    // Runs OnCreate(). Without success the log says why, and the dialog has gone.
    bool Open();

    // A window of the layout, by its name there. Throws when the layout lacks it.
    GUI::Window* Child(const GUI::String& name) const;
    template <class T> T* Child(const GUI::String& name) const {
        return static_cast<T*>(Child(name));
    }

    // Calls a member function of the dialog when the event fires, until the dialog closes.
    template <class T> void On(GUI::EventSet* source, const GUI::String& event,
                               bool (T::*handler)(const GUI::EventArgs&)) {
        m_connections.emplace_back(
            source->subscribeEvent(event, GUI::SubscriberSlot(handler, static_cast<T*>(this))));
    }
    template <class T> void On(CBroadcastEvent& event, void (T::*handler)()) {
        m_observers.push_back(event.Observe(static_cast<T*>(this), handler));
    }

    virtual bool HandleCloseBtnClick(const GUI::EventArgs& e);
    virtual bool HandleRightButtonDown(const GUI::EventArgs& e);
    virtual bool HandleTimePast(const GUI::EventArgs& e);
    virtual bool HandleCloseEffectEnd(const GUI::EventArgs& e);

    GUI::Window* m_pWindow = nullptr;

private:
    friend void RetireDialog(std::unique_ptr<CDialog> dialog);

    void Subscribe();
    void Unsubscribe();
    void Appear();
    void Disappear();
    bool HandleDestruction(const GUI::EventArgs& e);
    bool HandleDialogOpen(const GUI::EventArgs& e);
    bool HandleDialogClose(const GUI::EventArgs& e);

    GUI::String m_prefix;
    uint32_t m_iOpenTime = 0;
    bool m_bShowDropEffect = true;
    std::vector<GUI::Event::ScopedConnection> m_connections;
    std::vector<CBroadcastEvent::Observer> m_observers;
};
