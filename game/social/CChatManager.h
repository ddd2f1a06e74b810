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

// Shows the server's notices, and has a few tools for lines of chat. World chat and private
// messages do not pass through it. Made at start-up; it outlasts a logout.
class CChatManager : public CSingleton<CChatManager> {
public:
    struct ChatMsg {
        int channel = 0;
        int64_t roleId = 0;
        int shape = 0;
        std::wstring name;
        std::wstring text;
    };
    // Whose object it is, its kind, its number, its own id and its count.
    using TipsKey = std::tuple<int64_t, int, int, int64_t, int>;

    static constexpr size_t MostMsgsAtOnce = 10;

    CChatManager();

    // --- Notices
    // A message of the table: in the notice bar or as a floating tip, as its record says.
    void AddTipsMsg(int message, int key, const std::vector<std::wstring>& parameters);
    void AddPoPMsg(const std::wstring& text, int = 0, bool = false);  // floats
    void AddRollMsg(const std::wstring& text, bool = false);          // on the system's board

    // --- Lines of chat
    // Turns the shield words into asterisks; true when there was one.
    bool ShiedText(std::wstring& text) const;
    bool ShiedText(const std::wstring& text, std::wstring& masked) const;
    static void EraseSpaceOfString(std::wstring& text);           // all tabs, and the outer blanks
    std::wstring ParseGMCommand(const std::wstring& line) const;  // with its alias spelt out
    void PopMsg();                                                // the oldest of the pool
    ZERU::Octets* GetTipsOctes(int64_t owner, int kind, int number, int64_t id, int count);
    void AddFamilyCruitToCurInputBox(const GUI::FamilyRecruitInf& family) const;  // as a link

    // --- This game has one channel, open to all, and no links or emotions.
    void AddMsg(int, int64_t, int, const std::wstring&, const std::wstring&) {}
    void GetChengJiuTips(int64_t, int, int) {}
    bool CanSpeak(int) const { return true; }
    bool ChanelSpeak(int) const { return true; }
    int GetChanelSpeakNeedTime(int) const { return 0; }
    bool GetChanelShowState(int, int) const { return true; }
    GUI::RichEditbox* GetTipsLinkTargetBox() const { return nullptr; }
    GUI::RichEditbox* GetEmotionTargetBox() const { return nullptr; }

    // They begin empty.
    std::vector<std::wstring> m_vecShiedTexts;
    std::map<std::wstring, std::wstring> m_mapGmCommands;  // by alias
    std::list<ChatMsg> m_listMsgPool;
    std::map<TipsKey, ZERU::Octets> m_mapObjectTips;

private:
    dravel::gsp::MessageBinding m_notices;
};
