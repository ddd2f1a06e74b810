#pragma once

#include <functional>
#include <list>
#include <vector>

#include "game/shell/ui/ItemUnitPane.h"
#include "protocols/Msg.h"

// A letter in a list: its title, text and time, a button for its action, and one that deletes it.
class CMailitem : public PaneItemUnit {
public:
    using Deleter = std::function<void(int index)>;

    CMailitem(int index, dravel::gsp::msg::SysMsg letter, Deleter deleter);

    void InitSelf() override;
    void HandleMsgitem_goBtnClicked();
    void HandleMsgitem_delBtnClicked();

private:
    void ShowAction();

    dravel::gsp::msg::SysMsg m_letter;
    Deleter m_deleter;
};

// Shows `text`, which may contain tags, in a window of the row. The row grows until the whole text
// fits.
void ShowRowText(GUI::Window* row, GUI::Window* window, const std::wstring& text);

// A list of letters, newest first.
using Letters = std::vector<dravel::gsp::msg::SysMsg>;

void AddLetters(Letters& letters, const std::list<dravel::gsp::msg::SysMsg>& oldestFirst);
// Deletes a letter from the list and on the server. False when there is no such letter, or when the
// request cannot be sent.
bool DeleteLetter(Letters& letters, int index);
