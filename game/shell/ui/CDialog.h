#pragma once

#include <cstdint>

#include "game/shell/CSoundManager.h"
#include "game/shell/ui/CWindowHandler.h"

namespace GUI {
class PushButton;
}

enum DialogStyle : uint32_t {
    StyleAutoClose = 0x01,   // closes itself after m_iAutoCloseTime
    StyleRightClose = 0x08,  // the right button closes it; it can be dragged
    StyleFree = 0x20,  // is not put under the root window: the dialog chooses its parent itself
    StyleCentred = 0x80,
    StyleCloseOthers = 0x100,
    StylePermanent = 0x200,  // stays when others are closed
};

// While this is true, some dialogs wait for the end of their opening effect before they begin a
// guide or fill themselves.
inline bool renderAfterShow = true;

// The base class of every screen. It loads one layout under the root window, plays the sounds and
// effects of opening and closing, and is listed by the user-interface manager.
//
// A dialog derives from CSingletonDialog, which shows how to declare and open one. The dialog ends
// with its window: at once it leaves its singleton, the manager's list and all events; it is
// deleted before the next frame is drawn. So a handler may close its own dialog, but must start
// nothing new on it afterwards.
class CDialog : public CWindowHandler {
public:
    virtual GUI::String GetLayoutFileName() const = 0;
    virtual void OnClose();                 // ends the dialog, or hides it with m_bHideOnClose
    virtual void RefreshWhenReconnect() {}  // requests its data again
    void End();                             // ends the dialog even with m_bHideOnClose

    bool IsVisible() const;
    void SetVisible(bool show);
    GUI::PushButton* GetCloseBtn() const;  // null unless the window is a frame window
    void setEscClose(bool closes);         // changes m_bEscClose for the open window
    void setShowDropEffect(bool show) { m_bShowDropEffect = show; }
    void RemoveWindowEvent();  // removes all handlers of its window's events

    static inline int m_pageNum = 0;  // the page that the home screen shows when it opens

    // Set in the constructors of dialogs.
    uint32_t m_iStyle = StyleRightClose | StyleCloseOthers;
    uint32_t m_iAutoCloseTime = 0;  // milliseconds
    int m_eBGMusic = MusicWorld;    // started when it opens outside a battle
    bool m_bEscClose = true;
    bool m_bRefreshWhenReconnect = false;  // after a reconnect it is refreshed, not closed
    bool m_bHideOnClose = false;
    // Whether it opens without the player's doing. Then answers to what he asked for before may
    // still open their screens.
    bool m_bOpensByItself = false;
    // Whether the dialog slides in from the left. A dialog whose m_iStyle is 0 never does. A dialog
    // that does not slide opens with the effect of its layout, if that has one.
    bool m_bShowDropEffect = true;
    int m_iEnterWay = 0;  // how the dialog was reached

protected:
    // Loads the layout, attaches and registers it. Dialogs override this function, call it first,
    // and then find their windows and subscribe to events. An exception from it ends the dialog.
    virtual void OnCreate() { OnCreate(nullptr, GUI::String()); }
    void OnCreate(GUI::Window* parent, const GUI::String& prefix);

    // Removes the dialog from its singleton. Dialogs that override this function, for example to
    // clear static data, call it last.
    virtual void DestroyDialog() = 0;

    // Runs OnCreate(). When that fails, the cause is logged, the dialog ends, and the result is
    // false.
    bool Open();

private:
    void Subscribe();
    void HandleDialogOpen();
    void HandleDialogClose();
    void OnWindowDestroyed() override;
    void HandleRightButtonDown(const GUI::MouseEventArgs& e);
    void HandleTimePast();

    uint32_t m_iOpenTime = 0;
};
