#pragma once

#include <string>

#include "game/role/battle/CPicture.h"

// One line of white text in the engine's first font: a fighter's name, or the count of rounds.
class CText {
public:
    CText() = default;
    CText(const CText&) = delete;
    CText& operator=(const CText&) = delete;
    ~CText();

    void SetText(const std::wstring& text);
    const std::wstring& GetText() const { return m_text; }
    int GetWidth() const { return m_width; }
    void ResetText();  // makes the text visible again after ReleaseAll()

    void SetLocation(float x, float y) { m_location = {x, y}; }
    void Render() const { Render(m_location.x, m_location.y); }
    void Render(float x, float y) const;

    static void ReleaseAll();  // frees the pictures of all texts, which are then invisible

private:
    std::wstring m_text;
    int m_block = 0;
    int m_width = 0;
    SLocation m_location;
};
using CTextNum = CText;
