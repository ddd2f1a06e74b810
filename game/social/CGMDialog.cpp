/*
 * Carries out a few commands inside the game and sends each entered line to the server. The
 * button's handler reads the box, lets RunLocally() look for a known word, and then sends the same
 * line whether or not one was found.
 */
#include "game/social/CGMDialog.h"

#include <string_view>

#include "game/home/shared/Screens.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/Window.h"
#include "platform/Director.h"
#include "protocols/Play.h"

namespace {

constexpr const char* CommandBox = "gm/back/top/email";
constexpr std::wstring_view SetFpsCommand = L"//setfps";
constexpr int FewestFps = 11;
constexpr int MostFps = 69;

void ShowStartTimes(const std::wstring&) {
    const CGameApplication& game = *GetGameApplication();
    ShowTip(L"InitXmlTime:" + std::to_wstring(game.m_iXmlLoadTime) + L",InitUiTime:" +
            std::to_wstring(game.m_iUILoadTime));
}

void SetFps(const std::wstring& line) {
    // Expects the command at the start of the line: "//setfps 30" leaves " 30". The line contains
    // the word, so it is never too short for substr().
    const int fps = GUI::PropertyHelper::stringToInt(line.substr(SetFpsCommand.size()));
    // Both limits are allowed. Other numbers, such as 70, leave the rate unchanged.
    if (fps >= FewestFps && fps <= MostFps) GetGameApplication()->SetFps(fps);
}

void ToggleFps(const std::wstring&) {
    platform::Director& director = platform::Director::instance();
    director.setDisplayStats(!director.isDisplayStats());
}

// Only the first command whose word occurs in the line is carried out.
constexpr struct {
    std::wstring_view word;
    void (*run)(const std::wstring& line);
} LocalCommands[] = {{L"info", ShowStartTimes}, {SetFpsCommand, SetFps}, {L"//showfps", ToggleFps}};

void RunLocally(const std::wstring& line) {
    // The word may stand anywhere and the order of the table decides, so a line with both "info"
    // and "//showfps" shows the start times.
    for (const auto& command : LocalCommands)
        if (line.find(command.word) != line.npos) return command.run(line);
}

}  // namespace

void CGMDialog::OnCreate() {
    CDialog::OnCreate();
    OnClick("gm/back/top/login", &CGMDialog::HandleOKBtnClicked);
}

void CGMDialog::HandleOKBtnClicked() {
    dravel::gsp::gm::CSendCommand request;
    request.command = Text(CommandBox);
    RunLocally(request.command);
    // The box is emptied only when the line was sent; otherwise it stays there for another try.
    // The local command has already run by then.
    if (SendToServer(request)) Child(CommandBox)->setText(GUI::String());
}
