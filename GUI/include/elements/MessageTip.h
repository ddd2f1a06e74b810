#pragma once

#include "GUI/include/Window.h"

namespace GUI {

class RichEditbox;

enum TipType : int { FloatingTip = 1, BoardTip = 2 };

// A short notice. It moves to its final position. One second before its time is over, it fires
// "StartFade", and at the end it destroys itself. A tap destroys a floating notice earlier. Set the
// type before the text, which is rich-text markup.
class MessageTip : public Window {
public:
    static inline const String EventNamespace{"MessageTip"};
    static inline const String WidgetTypeName{"GUI/MessageTip"};
    static inline const String EventStartFade{"StartFade"};
    static inline const String RichEditboxNameSuffix{"__auto_richeditbox__"};

    using Window::Window;

    RichEditbox* getRichEditbox() const;
    TipType GetTipsType() const { return d_tipType; }
    void SetTipsType(TipType type);
    // The notice's final y position, as a fraction of the parent's height. A notice that starts
    // lower glides up to there.
    float GetTargetHeight() const { return d_targetHeight; }
    void SetTargetHeight(float height) { d_targetHeight = height; }
    void InitSysMsgParamter();  // resets the notice for a new text
    void StayOn();              // restarts the time for which it is shown
    Size getTextSize() const;
    void sizeSelf();

    void initialiseComponents() override;
    void onMouseClicked(MouseEventArgs& e) override;

protected:
    void onTextChanged(WindowEventArgs& e) override;
    virtual void onStartFade(WindowEventArgs& e);
    void updateSelf(float elapsed) override;
    bool testClassName_impl(const String& className) const override {
        return className == "MessageTip" || Window::testClassName_impl(className);
    }

private:
    bool handleTextPressed(const EventArgs& e);

    TipType d_tipType = FloatingTip;
    float d_targetHeight = 0.5f;
    float d_rise = 0;
    float d_elapsed = 0;
    float d_life = 2;  // seconds
    float d_fadeInTime = 0.2f;
    bool d_fading = false;
};

}  // namespace GUI
