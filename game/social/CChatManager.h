#pragma once

#include <cstdint>
#include <list>
#include <map>
#include <string>
#include <tuple>
#include <vector>

#include "game/shell/CSingleton.h"
#include "net/Octets.h"
#include "protocols/Handlers.h"

namespace GUI {
class RichEditbox;
struct FamilyRecruitInf;
}  // namespace GUI

// Shows the server's notices, and has a few functions for lines of chat. World chat and private
// messages do not use it. It is made at start-up and stays after a logout.
class CChatManager : public CSingleton<CChatManager> {
public:
    struct ChatMsg {
        int channel = 0;
        int64_t roleId = 0;
        int shape = 0;
        std::wstring name;
        std::wstring text;
    };
    // The key of m_mapObjectTips: an object's owner, kind, number, id and count.
    using TipsKey = std::tuple<int64_t, int, int, int64_t, int>;

    static constexpr size_t MostMsgsAtOnce = 10;

    CChatManager();

    // --- Notices
    // Shows a message of the table, in the notice bar or as a floating tip, as its record says.
    void AddTipsMsg(int message, int key, const std::vector<std::wstring>& parameters);
    // Shows the text as a floating tip.
    void AddPoPMsg(const std::wstring& text, int = 0, bool = false);
    // Shows the text on the board for notices of the system, in place of the previous notice.
    void AddRollMsg(const std::wstring& text, bool = false);

    // --- Lines of chat
    // Replaces the forbidden words by asterisks. True when the text had such a word.
    bool ShiedText(std::wstring& text) const;
    bool ShiedText(const std::wstring& text, std::wstring& masked) const;
    // Removes all tabs, and blanks at both ends.
    static void EraseSpaceOfString(std::wstring& text);
    // Replaces the alias in a line such as "//alias 5" by its command.
    std::wstring ParseGMCommand(const std::wstring& line) const;
    // Takes the oldest lines out of m_listMsgPool, up to MostMsgsAtOnce, and passes them to
    // AddMsg().
    void PopMsg();
    ZERU::Octets* GetTipsOctes(int64_t owner, int kind, int number, int64_t id, int count);
    // Inserts a link about the family into the box that GetTipsLinkTargetBox() returns. Does
    // nothing when that is null.
    void AddFamilyCruitToCurInputBox(const GUI::FamilyRecruitInf& family) const;

    // --- These do nothing: the game has one channel, open to all, and no links or emotions.
    void AddMsg(int, int64_t, int, const std::wstring&, const std::wstring&) {}
    void GetChengJiuTips(int64_t, int, int) {}
    bool CanSpeak(int) const { return true; }
    bool ChanelSpeak(int) const { return true; }
    int GetChanelSpeakNeedTime(int) const { return 0; }
    bool GetChanelShowState(int, int) const { return true; }
    GUI::RichEditbox* GetTipsLinkTargetBox() const { return nullptr; }
    GUI::RichEditbox* GetEmotionTargetBox() const { return nullptr; }

    // Nothing in the game fills these.
    std::vector<std::wstring> m_vecShiedTexts;
    std::map<std::wstring, std::wstring> m_mapGmCommands;  // commands by their aliases
    std::list<ChatMsg> m_listMsgPool;
    std::map<TipsKey, ZERU::Octets> m_mapObjectTips;

private:
    dravel::gsp::MessageBinding m_notices;
};
