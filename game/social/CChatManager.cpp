/*
 * Receives the server's notices and passes them on to the screen. A notice's parameters are
 * decoded, and AddTipsMsg() looks up the message's record, whose type decides between the queue of
 * the notice bar and a floating tip from CGameUImanager. The other functions edit lines of chat or
 * look things up in the public containers, and keep no state of their own.
 */
#include "game/social/CChatManager.h"

#include <algorithm>

#include "config/message.h"
#include "game/home/CMessagetipsDlg.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/MessageTips.h"
#include "game/shell/ui/RichText.h"
#include "game/social/ServerTexts.h"
#include "GUI/include/elements/RichEditbox.h"
#include "protocols/Msg.h"
#include "util/MessageText.h"

using namespace dravel::gsp;

namespace {

constexpr int ScrollingType = 2;  // type of a record whose message scrolls through the notice bar
constexpr size_t CommandPrefix = 2;  // length of "//"

}  // namespace

CChatManager::CChatManager()
    : m_notices(onMessage<msg::SSendMsgNotify>([this](const msg::SSendMsgNotify& notice) {
          // A notice whose parameters cannot be decoded is dropped.
          if (const auto parameters = DecodeParameters(notice.parameters))
              AddTipsMsg(notice.messageId, 0, *parameters);
      })) {}

// --- Notices

void CChatManager::AddTipsMsg(int message, int, const std::vector<std::wstring>& parameters) {
    const auto& record = message::GetcmessageTableInstance().getRecorder(message);
    if (record.id == -1) return;
    // The two places read different markup, so the parameters are escaped differently.
    // GetTipText() does its own escaping and must get them raw.
    if (record.type == ScrollingType)
        CMessagetipsDlg::m_vecMsgs.push_back(
            StringCover::getMessageString(message, EscapeTags(parameters)));
    else
        AddPoPMsg(GetTipText(message, parameters));
}

void CChatManager::AddPoPMsg(const std::wstring& text, int, bool) {
    // A text that contains "<T" is taken as markup there, so words of players need escaping before
    // they come here.
    CGameUImanager::GetInstance()->AddMessageTip(text);
}

void CChatManager::AddRollMsg(const std::wstring& text, bool) {
    CGameUImanager::GetInstance()->AddSystemBoard(text);
}

// --- Lines of chat

// The search continues after each mask, because a forbidden word may itself consist of asterisks.
bool CChatManager::ShiedText(std::wstring& text) const {
    bool masked = false;
    for (const std::wstring& word : m_vecShiedTexts) {
        // An empty word would be found at the same position for ever.
        if (word.empty()) continue;
        for (size_t at = text.find(word); at != text.npos; at = text.find(word, at + word.size())) {
            // The mask is as long as the word, so positions and the text's length stay the same:
            // with the word "bad", "a badbad" becomes "a ******".
            text.replace(at, word.size(), word.size(), L'*');
            masked = true;
        }
    }
    return masked;
}

bool CChatManager::ShiedText(const std::wstring& text, std::wstring& masked) const {
    masked = text;
    return ShiedText(masked);
}

void CChatManager::EraseSpaceOfString(std::wstring& text) {
    // Tabs go first, so that blanks behind them reach the ends and are trimmed: "\t a b \t"
    // becomes "a b".
    text.erase(std::remove(text.begin(), text.end(), L'\t'), text.end());
    text.erase(0, text.find_first_not_of(L' '));
    // For a text of blanks alone, the line above has erased everything. The search then returns
    // npos, and npos + 1 is 0, which is a valid start for erase().
    text.erase(text.find_last_not_of(L' ') + 1);
}

std::wstring CChatManager::ParseGMCommand(const std::wstring& line) const {
    // Without a blank, the word reaches to the end of the line. In "//alias 5", end is 7 and the
    // word is "alias". The first two characters are skipped without a check that they are slashes.
    const size_t end = std::min(line.find(L' '), line.size());
    if (end < CommandPrefix) return line;
    const std::wstring word = line.substr(CommandPrefix, end - CommandPrefix);
    for (const auto& [alias, command] : m_mapGmCommands) {
        // Entries come in the order of their aliases. If the line already contains the command of
        // the entry at hand, the search stops and the line stays as it is.
        if (line.find(command) != line.npos) break;
        if (alias == word) return line.substr(0, CommandPrefix) + command + line.substr(end);
    }
    return line;
}

void CChatManager::PopMsg() {
    for (size_t count = 0; count < MostMsgsAtOnce && !m_listMsgPool.empty(); ++count) {
        // A reference into the list, so the line may be removed only after AddMsg() has returned.
        // With 25 lines waiting, three calls take 10, 10 and 5.
        const ChatMsg& oldest = m_listMsgPool.front();
        AddMsg(oldest.channel, oldest.roleId, oldest.shape, oldest.name, oldest.text);
        m_listMsgPool.pop_front();
    }
}

ZERU::Octets* CChatManager::GetTipsOctes(int64_t owner, int kind, int number, int64_t id,
                                         int count) {
    const auto found = m_mapObjectTips.find({owner, kind, number, id, count});
    // All five parts of the key must match. The pointer leads into the map and holds until that
    // entry is erased; null means there is none.
    return found == m_mapObjectTips.end() ? nullptr : &found->second;
}

void CChatManager::AddFamilyCruitToCurInputBox(const GUI::FamilyRecruitInf& family) const {
    if (GUI::RichEditbox* const box = GetTipsLinkTargetBox())
        box->InsertFamilyRecruitInCarat(family);
}
