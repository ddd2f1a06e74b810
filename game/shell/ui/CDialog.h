#pragma once

#include <cstdint>

#include "game/shell/CSoundManager.h"
#include "game/shell/ui/CWindowHandler.h"

namespace GUI {
class PushButton;
}

enum DialogStyle : uint32_t {
    StyleAutoClose = 0x01,   // closes itself after m_iAutoCloseTime
    StyleRightClose = 0x08,  // the right mouse button closes it
    StyleFree = 0x20,  // is not put under the root window: the dialog chooses its parent itself
    StyleCentred = 0x80,
    StyleCloseOthers = 0x100,
    StylePermanent = 0x200,  // a dialog with StyleCloseOthers does not close this one
};

// While this is true, some dialogs begin a guide or request their data when their opening effect
// ends.
inline bool renderAfterShow = true;

// The base class of the game's dialogs. It loads one layout under the root window, plays the
// opening effect and the sounds of opening and closing, and is listed by the user-interface
// manager.
//
// A dialog derives from CSingletonDialog, which shows how to declare and open one. The dialog ends
// with its window: at once it leaves its singleton, the manager's list and all events; it is
// deleted before the next frame is drawn. So a handler may close its own dialog, but must start
// nothing new on it afterwards.
class CDialog : public CWindowHandler {
public:
    virtual GUI::String GetLayoutFileName() const = 0;
    virtual void OnClose();                 // ends the dialog, or hides it with m_bHideOnClose
    virtual void RefreshWhenReconnect() {}  // override it to show the current data
    void End();                             // ends the dialog even with m_bHideOnClose

    bool IsVisible() const;
    void SetVisible(bool show);
    GUI::PushButton* GetCloseBtn() const;  // null unless the window is a frame window
    void setEscClose(bool closes);         // overrides m_bEscClose for the open window
    void setShowDropEffect(bool show) { m_bShowDropEffect = show; }
    // Removes all event handlers from the dialog's windows. The dialog still ends with its window.
    void RemoveWindowEvent();

    static inline int m_pageNum = 0;  // index of the panel with which CMainInterfaceDialog opens

    // The constructor of a derived class can change these values. m_iEnterWay is set later.
    uint32_t m_iStyle = StyleRightClose | StyleCloseOthers;
    uint32_t m_iAutoCloseTime = 0;  // milliseconds
    int m_eBGMusic = MusicWorld;  // the track that starts when the dialog opens, except in a battle
    bool m_bEscClose = true;
    bool m_bRefreshWhenReconnect = false;  // after a reconnect it is refreshed, not closed
    bool m_bHideOnClose = false;
    // Whether the dialog opens without the player's doing. If so, the answers to earlier requests
    // may still open their screens.
    bool m_bOpensByItself = false;
    // Whether the dialog slides in from the left, in place of the opening effect of its layout. Has
    // no effect with StyleFree, or when m_iStyle is 0.
    bool m_bShowDropEffect = true;
    // From where, or for what, the dialog was opened. The values depend on the dialog.
    int m_iEnterWay = 0;

protected:
    // Loads the layout and opens its window. A derived class that overrides this function calls
    // that of the base class before it uses the windows. An exception ends the dialog.
    virtual void OnCreate() { OnCreate(nullptr, GUI::String()); }
    void OnCreate(GUI::Window* parent, const GUI::String& prefix);

    // Removes the dialog from its singleton, and has it deleted before the next frame is drawn.
    // Dialogs that override this function, for example to clear static data, also call that of the
    // base class.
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
