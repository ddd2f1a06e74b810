#include "game/shell/Backgrounds.h"

#include "engine/IEngine.h"
#include "engine/Renderer.h"
#include "game/shell/CResolutionAdapter.h"
#include "platform/GlState.h"

namespace {

constexpr float Width = 640;
constexpr float Height = 960;

// Two camps share their pictures.
std::wstring PictureOf(const wchar_t* name, int camp) {
    const int pair = camp == 1 || camp == 2 ? 1 : camp == 5 || camp == 6 ? 3 : 2;
    return L"/image/" + (name + std::to_wstring(pair)) + L".jpg";
}

}  // namespace

void Backgrounds::Picture::Draw(const std::wstring& file, float left, float top, float right,
                                float bottom) {
    Vendrake::Renderer& renderer = *Vendrake::GetEngine()->GetRenderer();
    if (file_ != file) {
        if (handle_) renderer.FreePicture(handle_);
        handle_ = renderer.LoadPicture(file);
        file_ = file;
    }
    if (handle_) renderer.DrawPicture(handle_, {left, top, right, bottom});
}

void Backgrounds::DrawBorder(int camp) {
    const auto screenWidth = static_cast<float>(g_adapter.GetScreenWidth());
    const auto screenHeight = static_cast<float>(g_adapter.GetScreenHeight());
    if (screenHeight * Width == screenWidth * Height) return;

    const platform::gl::Rect gameArea = platform::gl::viewport();
    platform::gl::setViewport({0, 0, g_adapter.GetScreenWidth(), g_adapter.GetScreenHeight()});
    if (screenHeight * Width > screenWidth * Height) {
        const float margin = (screenHeight * Width / screenWidth - Height) / 2;
        border_[0].Draw(PictureOf(L"top", camp), 0, 0, Width, margin);
        border_[1].Draw(PictureOf(L"bottom", camp), 0, Height - margin, Width, Height);
    } else {
        const float margin = (screenWidth * Height / screenHeight - Width) / 2;
        border_[0].Draw(PictureOf(L"left", camp), 0, 0, margin, Height);
        border_[1].Draw(PictureOf(L"right", camp), Width - margin, 0, Width, Height);
    }
    platform::gl::setViewport(gameArea);
}

void Backgrounds::DrawLogin() {
    login_.Draw(L"/image/login/dravel.jpg", 0, 0, Width, Height);
}

void Backgrounds::DrawCamp(int camp) {
    camp_.Draw(PictureOf(L"ui", camp), 0, 0, Width, Height);
}
