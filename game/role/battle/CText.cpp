/*
 * Draws one line of text through a text block that the renderer's font manager keeps under an id;
 * while there is no renderer, nothing is made or drawn.
 */
#include "game/role/battle/CText.h"

#include "engine/render/CFontManager.h"
#include "game/role/battle/BattleEngine.h"

namespace {

Vendrake::CFontManager* Fonts() {
    Vendrake::Renderer* const renderer = GetBattleEngine().GetRenderer();
    return renderer ? renderer->GetFontManager() : nullptr;
}

}  // namespace

CText::~CText() {
    if (auto* fonts = Fonts()) fonts->ReleaseTextBlock(m_block);
}

void CText::SetText(const std::wstring& text) {
    // After ReleaseAll() the id is still set, so the same text is skipped here and needs
    // ResetText(). With id 0 it is tried again.
    if (text == m_text && m_block != 0) return;
    m_text = text;
    ResetText();
}

void CText::ResetText() {
    auto* const fonts = Fonts();
    if (!fonts) return;
    fonts->ReleaseTextBlock(m_block);
    m_block = m_text.empty() ? 0 : fonts->CreateTextBlock(0, m_text);
    const Vendrake::CTextBlock* const block = fonts->GetTextBlock(m_block);
    m_width = block ? block->GetTextWidth() : 0;
}

void CText::Render(float x, float y) const {
    if (auto* fonts = Fonts()) fonts->DrawText(m_block, x, y);
}

void CText::ReleaseAll() {
    if (auto* fonts = Fonts()) fonts->GetFontTexturePool()->Release();
}
