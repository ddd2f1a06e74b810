#pragma once

#include <string>

// How the display exceeds the area of the dialogs.
enum ScreenClass { ScreenStandard, ScreenWider, ScreenTaller, ScreenLarger };
ScreenClass GetDialogAroundBlackType(int width, int height);

// The pictures behind and around the windows. Drawn each frame, loaded when they are first wanted.
class Backgrounds {
public:
    void DrawBorder(int camp);  // what the game leaves free on screens of another shape
    void DrawLogin();
    void DrawCamp(int camp);
    void DrawAroundDialogs();  // nothing on a display of the standard size

private:
    class Picture {
    public:
        // False when the file cannot be loaded.
        bool Draw(const wchar_t* file, float left, float top, float right, float bottom);
        bool Cover(const wchar_t* file);  // the whole display

    private:
        std::wstring m_file;
        int m_handle = 0;
    };

    Picture m_border[2];  // above and below the game, or beside it
    Picture m_login;
    Picture m_camp;
    Picture m_around;
};
