#pragma once

#include "GUI/include/Window.h"

namespace GUI {

class Editbox;
class PushButton;

// A number that can be typed, or changed with two buttons. The buttons repeat while they are held.
class Spinner : public Window {
public:
    enum TextInputMode { FloatingPoint, Integer, Hexadecimal, Octal };

    static inline const String EventNamespace{"Spinner"};
    static inline const String WidgetTypeName{"GUI/Spinner"};
    static inline const String EventValueChanged{"ValueChanged"};
    static inline const String EventStepChanged{"StepChanged"};
    static inline const String EventMaximumValueChanged{"MaximumValueChanged"};
    static inline const String EventMinimumValueChanged{"MinimumValueChanged"};
    static inline const String EventTextInputModeChanged{"TextInputModeChanged"};
    static inline const String EditboxNameSuffix{"__auto_editbox__"};
    static inline const String IncreaseButtonNameSuffix{"__auto_incbtn__"};
    static inline const String DecreaseButtonNameSuffix{"__auto_decbtn__"};

    Spinner(const String& type, const String& name);

    double getCurrentValue() const { return d_currentValue; }
    void setCurrentValue(double value);  // limited to the range from minimum to maximum
    double getStepSize() const { return d_stepSize; }
    void setStepSize(double step);
    double getMaximumValue() const { return d_maxValue; }
    void setMaximumValue(double value);
    double getMinimumValue() const { return d_minValue; }
    void setMinimumValue(double value);
    TextInputMode getTextInputMode() const { return d_inputMode; }
    void setTextInputMode(TextInputMode mode);

    Editbox* getEditbox() const;
    PushButton* getIncreaseButton() const;
    PushButton* getDecreaseButton() const;

    void initialiseComponents() override;
    void onFontChanged(WindowEventArgs& e) override;
    void onActivated(ActivationEventArgs& e) override;

protected:
    virtual double getValueFromText() const;
    virtual String getTextFromValue() const;

    // clang-format off
    virtual void onValueChanged(WindowEventArgs& e) { fire(EventValueChanged, e); }
    virtual void onStepChanged(WindowEventArgs& e) { fire(EventStepChanged, e); }
    virtual void onMaximumValueChanged(WindowEventArgs& e) { fire(EventMaximumValueChanged, e); }
    virtual void onMinimumValueChanged(WindowEventArgs& e) { fire(EventMinimumValueChanged, e); }
    virtual void onTextInputModeChanged(WindowEventArgs& e) { fire(EventTextInputModeChanged, e); }
    // clang-format on

    void onTextChanged(WindowEventArgs& e) override;
    int writePropertiesXML(XMLSerializer& xml) const override;
    bool testClassName_impl(const String& className) const override {
        return className == "Spinner" || Window::testClassName_impl(className);
    }

private:
    void fire(const String& event, EventArgs& e) { fireEvent(event, e, EventNamespace); }
    void showValue();
    bool step(const EventArgs& e, double way);
    bool handleIncreasePressed(const EventArgs& e) { return step(e, d_stepSize); }
    bool handleDecreasePressed(const EventArgs& e) { return step(e, -d_stepSize); }
    bool handleEditTextChange(const EventArgs& e);

    double d_stepSize = 1;
    double d_currentValue = 0;
    double d_maxValue = 32767;
    double d_minValue = -32768;
    TextInputMode d_inputMode = Integer;
};

}  // namespace GUI
