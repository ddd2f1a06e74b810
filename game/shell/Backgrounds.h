#pragma once

#include <string>

// The pictures behind and around the windows. Drawn each frame, loaded when they are first wanted.
class Backgrounds {
public:
    void DrawBorder(int camp);  // what the game leaves free on screens of another shape
    void DrawLogin();
    void DrawCamp(int camp);

private:
    class Picture {
    public:
        void Draw(const wchar_t* file, float left, float top, float right, float bottom);

    private:
        std::wstring file_;
        int handle_ = 0;
    };

    Picture border_[2];  // above and below the game, or beside it
    Picture login_;
    Picture camp_;
};
