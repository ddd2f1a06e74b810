/*
 * Draws the still pictures behind and around the game's windows, chosen by the camp or by how the
 * display compares with 640 x 960. The drawing functions look up a file name in a table and hand
 * it to a Picture, which keeps one loaded picture and exchanges it when another file is asked for.
 * The border needs the whole screen, so it changes the viewport for its own drawing and puts it
 * back; the other pictures cover the area of the display mode.
 */
#include "game/shell/Backgrounds.h"

#include "engine/IEngine.h"
#include "engine/render/Renderer.h"
#include "game/shell/ui/CResolutionAdapter.h"
#include "platform/GlState.h"

namespace {

constexpr float Width = 640;
constexpr float Height = 960;

struct CampPictures {
    const wchar_t* top;
    const wchar_t* bottom;
    const wchar_t* left;
    const wchar_t* right;
    const wchar_t* behind;
};

constexpr CampPictures Pictures[] = {
    {L"/image/top1.jpg", L"/image/bottom1.jpg", L"/image/left1.jpg", L"/image/right1.jpg",
     L"/image/ui1.jpg"},
    {L"/image/top2.jpg", L"/image/bottom2.jpg", L"/image/left2.jpg", L"/image/right2.jpg",
     L"/image/ui2.jpg"},
    {L"/image/top3.jpg", L"/image/bottom3.jpg", L"/image/left3.jpg", L"/image/right3.jpg",
     L"/image/ui3.jpg"},
};

// The camps share their pictures in pairs: 1 and 2, 3 and 4, 5 and 6.
const CampPictures& PicturesOf(int camp) {
    // Camps 3 and 4 get the second set, and so does a number outside 1 to 6.
    return Pictures[camp == 1 || camp == 2 ? 0 : camp == 5 || camp == 6 ? 2 : 1];
}

constexpr const wchar_t* StandardLogin = L"/image/login/dravel.jpg";

// The backgrounds, in the order of ScreenClass.
constexpr struct {
    const wchar_t* login;
    const wchar_t* around;
} ScreenPictures[] = {{StandardLogin, nullptr},
                      {L"/image/login/pad.jpg", L"/image/bigback.jpg"},
                      {L"/image/login/ip5.jpg", L"/image/bigback2.jpg"},
                      {L"/image/login/pad.jpg", L"/image/bigback.jpg"}};

Vendrake::XDisplayMode Display() {
    return Vendrake::GetEngine()->GetRenderer()->GetDisplayMode();
}

ScreenClass ClassOfDisplay() {
    return GetDialogAroundBlackType(Display().width, Display().height);
}

}  // namespace

ScreenClass GetDialogAroundBlackType(int width, int height) {
    // A side of exactly 640 or 960 does not count as larger: 640 x 1136 is ScreenTaller, 768 x
    // 1024 is ScreenLarger.
    if (float(width) > Width) return float(height) > Height ? ScreenLarger : ScreenWider;
    return float(height) > Height ? ScreenTaller : ScreenStandard;
}

bool Backgrounds::Picture::Draw(const wchar_t* file, float left, float top, float right,
                                float bottom) {
    Vendrake::Renderer& renderer = *Vendrake::GetEngine()->GetRenderer();
    // A file that could not be loaded leaves the handle 0, so the next call tries it again.
    if (!m_handle || m_file != file) {
        if (m_handle) renderer.FreePicture(m_handle);
        m_handle = renderer.LoadPicture(file);
        m_file = file;
    }
    if (m_handle) renderer.DrawPicture(m_handle, {left, top, right, bottom});
    return m_handle != 0;
}

bool Backgrounds::Picture::Cover(const wchar_t* file) {
    return Draw(file, 0, 0, float(Display().width), float(Display().height));
}

void Backgrounds::DrawBorder(int camp) {
    const int above = g_adapter.GetScreenHeight() - g_adapter.GetDisplayHeight() -
                      g_adapter.GetDisplayOffsetY();  // GL counts this offset from below
    if (g_adapter.GetDisplayWidth() == g_adapter.GetScreenWidth() && above == 0) return;

    // The viewport is the whole screen while the border is drawn, so lengths on the screen are
    // scaled to the game's 640 x 960.
    const float across = Width / static_cast<float>(g_adapter.GetScreenWidth());
    const float down = Height / static_cast<float>(g_adapter.GetScreenHeight());
    const float left = across * static_cast<float>(g_adapter.GetDisplayOffsetX());
    // With a screen of 720 x 1280 and a game of 720 x 1080 that starts 100 pixels from below,
    // `above` is 100 and `down` is 0.75. So the upper picture reaches down to 75, and the lower
    // one goes from 75 + 810 = 885 to 960.
    const float top = down * static_cast<float>(above);
    const platform::gl::Rect gameArea = platform::gl::viewport();
    platform::gl::setViewport({0, 0, g_adapter.GetScreenWidth(), g_adapter.GetScreenHeight()});
    const CampPictures& pictures = PicturesOf(camp);
    if (top > 0) {
        const float bottom = top + down * static_cast<float>(g_adapter.GetDisplayHeight());
        m_border[0].Draw(pictures.top, 0, 0, Width, top);
        m_border[1].Draw(pictures.bottom, 0, bottom, Width, Height);
    } else {
        const float right = left + across * static_cast<float>(g_adapter.GetDisplayWidth());
        m_border[0].Draw(pictures.left, 0, 0, left, Height);
        m_border[1].Draw(pictures.right, right, 0, Width, Height);
    }
    platform::gl::setViewport(gameArea);
}

void Backgrounds::DrawLogin() {
    const ScreenClass screen = ClassOfDisplay();
    // On a display larger in both directions the standard picture comes first; the one from the
    // table is drawn if that cannot be loaded.
    if (screen == ScreenLarger && m_login.Cover(StandardLogin)) return;
    m_login.Cover(ScreenPictures[screen].login);
}

void Backgrounds::DrawCamp(int camp) {
    m_camp.Cover(PicturesOf(camp).behind);
}

void Backgrounds::DrawAroundDialogs() {
    if (const wchar_t* file = ScreenPictures[ClassOfDisplay()].around) m_around.Cover(file);
}
