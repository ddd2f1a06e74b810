#pragma once

#include "GUI/include/Window.h"

namespace GUI {

class Thumb;

// Holds a value from 0 to a maximum. The player drags the thumb, or taps beside it to change the
// value by one step.
class Slider : public Window {
public:
    static inline const String EventNamespace{"Slider"};
    static inline const String WidgetTypeName{"GUI/Slider"};
    static inline const String EventValueChanged{"ValueChanged"};
    static inline const String EventThumbTrackStarted{"ThumbTrackStarted"};
    static inline const String EventThumbTrackEnded{"ThumbTrackEnded"};
    static inline const String ThumbNameSuffix{"__auto_thumb__"};

    Slider(const String& type, const String& name);

    float getCurrentValue() const { return d_value; }
    float getMaxValue() const { return d_maxValue; }
    float getClickStep() const { return d_step; }
    void setCurrentValue(float value);
    void setMaxValue(float maxValue);
    void setClickStep(float step) { d_step = step; }
    Thumb* getThumb() const;

    // --- These functions call the renderer, and throw if the window has none.
    virtual void updateThumb();
    virtual float getValueFromThumb() const;
    virtual float getAdjustDirectionFromPoint(const Vector2& point) const;

    void initialiseComponents() override;
    void onMouseWheel(MouseEventArgs& e) override;
    void onMouseButtonDown(MouseEventArgs& e) override;

protected:
    virtual void onValueChanged(WindowEventArgs& e) {
        fireEvent(EventValueChanged, e, EventNamespace);
    }
    virtual void onThumbTrackStarted(WindowEventArgs& e) {
        fireEvent(EventThumbTrackStarted, e, EventNamespace);
    }
    virtual void onThumbTrackEnded(WindowEventArgs& e) {
        fireEvent(EventThumbTrackEnded, e, EventNamespace);
    }
    int writePropertiesXML(XMLSerializer& xml) const override;
    bool testClassName_impl(const String& className) const override {
        return className == "Slider" || Window::testClassName_impl(className);
    }
    bool validateWindowRenderer(const String& name) const override { return name == "Slider"; }

private:
    bool handleThumbMoved(const EventArgs& e);
    bool handleThumbTrackStarted(const EventArgs& e);
    bool handleThumbTrackEnded(const EventArgs& e);

    float d_value = 0;
    float d_maxValue = 1;
    float d_step = 0.01f;
};

}  // namespace GUI
