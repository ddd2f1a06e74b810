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
    StyleFree = 0x20,        // attaches itself
    StyleCentred = 0x80,
    StyleCloseOthers = 0x100,
    StylePermanent = 0x200,  // stays when others are closed
};

// Dialogs play their create effect, so they may wait for its end before they fill themselves.
inline bool renderAfterShow = true;

// The base of every screen: one layout, loaded under the root window, which opens and closes with
// its sounds and effects and is known to the user-interface manager.
//
// A dialog derives from CSingletonDialog and names its layout; see there how it is declared and
// shown. It ends with its window: it leaves its singleton, the registry and all events at once, its
// memory goes at the end of the frame. So a handler may close its own dialog, but starts nothing
// new on it afterwards.
class CDialog : public CWindowHandler {
public:
    virtual GUI::String GetLayoutFileName() const = 0;
    virtual void OnClose();                 // ends it, or hides it
    virtual void RefreshWhenReconnect() {}  // asks for its data anew
    void End();                             // whatever OnClose() would do

    bool IsVisible() const;
    void SetVisible(bool show);
    GUI::PushButton* GetCloseBtn() const;  // of a frame window
    void setEscClose(bool closes);         // of the open window
    void setShowDropEffect(bool show) { m_bShowDropEffect = show; }
    void RemoveWindowEvent();  // nobody hears of its windows any more

    static inline int m_pageNum = 0;  // that the home screen shows when it opens

    // Set in constructors.
    uint32_t m_iStyle = StyleRightClose | StyleCloseOthers;
    uint32_t m_iAutoCloseTime = 0;  // milliseconds
    int m_eBGMusic = MusicWorld;    // started when it opens
    bool m_bEscClose = true;
    bool m_bRefreshWhenReconnect = false;  // instead of closing
    bool m_bHideOnClose = false;
    bool m_bOpensByItself = false;  // and so is no step of the player; see Journey
    bool m_bShowDropEffect = true;  // else it simply appears, as without any style
    int m_iEnterWay = 0;            // how the dialog was reached

protected:
    // Loads the layout, attaches and registers it. Dialogs override it, call it first, and then
    // find their windows and subscribe to them. Whatever it throws ends the dialog.
    virtual void OnCreate() { OnCreate(nullptr, GUI::String()); }
    void OnCreate(GUI::Window* parent, const GUI::String& prefix);

    // Leaves the singleton. Dialogs override it to clear what they share, and call it last.
    virtual void DestroyDialog() = 0;

    // Runs OnCreate(). Without success the log says why, and the dialog has gone.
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
