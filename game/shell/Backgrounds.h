#pragma once

#include <string>

// In which directions the display is larger than the area of the dialogs.
enum ScreenClass { ScreenStandard, ScreenWider, ScreenTaller, ScreenLarger };
ScreenClass GetDialogAroundBlackType(int width, int height);

// The pictures behind and around the windows. Each function draws its pictures once, so call it in
// each frame that shows them. A picture is loaded when it is first drawn.
class Backgrounds {
public:
    void DrawBorder(int camp);  // fills the parts of the screen that the game leaves free
    void DrawLogin();
    void DrawCamp(int camp);
    void DrawAroundDialogs();  // draws nothing on a display of the standard size

private:
    class Picture {
    public:
        // False when the file cannot be loaded.
        bool Draw(const wchar_t* file, float left, float top, float right, float bottom);
        bool Cover(const wchar_t* file);  // fills the game's area of the screen

    private:
        std::wstring m_file;
        int m_handle = 0;
    };

    Picture m_border[2];  // above and below the game, or beside it
    Picture m_login;
    Picture m_camp;
    Picture m_around;
};
