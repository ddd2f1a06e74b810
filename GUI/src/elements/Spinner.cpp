/*
 * Holds a number that the user can type or step with two buttons, shown as a decimal, integer,
 * hexadecimal or octal text. Typed text runs from the edit box through handleEditTextChange() and
 * getValueFromText() to setCurrentValue(); in the other direction, showValue() writes the value
 * into the edit box with its events muted. The spinner's own text and the edit box's text mirror
 * each other, and comparing them ends the exchange. The three children have to exist before
 * initialiseComponents() and before the value or the input mode is changed.
 */
#include "GUI/include/elements/Spinner.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <limits>

#include "GUI/include/elements/Editbox.h"
#include "GUI/include/elements/PushButton.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/include/SafeNumbers.h"
#include "GUI/src/elements/Tell.h"
#include "GUI/src/elements/WidgetParts.h"
#include "util/ClassicLocale.h"
#include "util/FromChars.h"

namespace GUI {

namespace {

constexpr const char* InputModes[] = {"FloatingPoint", "Integer", "Hexadecimal", "Octal"};
// Indexed by the input mode, like the names above, so both arrays have to follow the order of the
// enumeration. The patterns also accept an empty text, since the user may delete everything before
// typing.
constexpr const char* ValidTexts[] = {"-?\\d*\\.?\\d*", "-?\\d*", "[0-9a-fA-F]*", "[0-7]*"};

struct InputModeText : NamedText<Spinner::TextInputMode, InputModes> {
    static Spinner::TextInputMode read(const String& text) {
        // FloatingPoint results from its exact name alone. For other texts, a result below Integer
        // is raised to Integer.
        return text == InputModes[0] ? Spinner::FloatingPoint
                                     : std::max(NamedText::read(text), Spinner::Integer);
    }
};

// The spinner's values are doubles, but layouts store them with the precision of floats.
struct DoubleText {
    static double read(const String& text) { return SixDecimals::read(text); }
    static String write(double value) { return SixDecimals::write(static_cast<float>(value)); }
};

// clang-format off
MemberProperty<&Spinner::getCurrentValue, &Spinner::setCurrentValue, DoubleText> currentValue("CurrentValue", "0.000000", false);
MemberProperty<&Spinner::getStepSize, &Spinner::setStepSize, DoubleText> stepSize("StepSize", "1.000000");
MemberProperty<&Spinner::getMinimumValue, &Spinner::setMinimumValue, DoubleText> minimumValue("MinimumValue", "-32768.000000");
MemberProperty<&Spinner::getMaximumValue, &Spinner::setMaximumValue, DoubleText> maximumValue("MaximumValue", "32767.000000");
MemberProperty<&Spinner::getTextInputMode, &Spinner::setTextInputMode, InputModeText> textInputMode("TextInputMode", "Integer");
// clang-format on

// Whether the text is only the beginning of a number, such as "-", because the user is still
// typing.
bool isUnfinished(const String& text) {
    // This also holds for an empty text and for "-.", as neither contains anything but these two
    // characters.
    return text.find_first_not_of("-.") == String::npos;
}

// Writes up to nine decimals, without zeros at the end. Large values are written with an exponent.
String writeDecimal(double value) {
    constexpr double LargestPlain = 2147483647;
    const bool isPlain = std::fabs(value) <= LargestPlain;
    char text[32];
    // snprintf() takes the decimal sign from the locale, but the trimming below looks for a point.
    const ClassicLocale classic;
    // The longest plain text has a sign, ten digits, a point and nine decimals, which is 21
    // characters and fits the buffer.
    char* end = text + std::snprintf(text, sizeof text, isPlain ? "%.9f" : "%e", value);
    while (isPlain && end[-1] == '0') --end;
    // 2.5 is first "2.500000000" and ends as "2.5". For 3 the zeros go and leave "3.", so the
    // point has to go as well. The point also stops the trimming, which keeps the zeros of 100.
    if (end[-1] == '.') --end;
    return std::string(text, end);
}

// Reads a number. If it is outside the range of the type, the result is the type's limit.
template <class Number, class... Base> double readNumber(const std::string& text, Base... base) {
    Number value = 0;
    const char *const start = text.data(), *const end = start + text.size();
    const auto [behind, error] = FromChars(start, end, value, base...);
    // Nothing could be read at all. Text behind a valid number is not an error and is ignored.
    if (behind == start)
        throw InvalidRequestException("Spinner::getValueFromText - The string '" + String(text) +
                                      "' can not be converted to numerical representation.");
    if (error == std::errc()) return value;
    using Limits = std::numeric_limits<Number>;
    // In Integer mode "99999999999" gives 2147483647, and with a minus sign -2147483648. The
    // spinner's own limits are applied afterwards.
    return text[0] == '-' ? Limits::lowest() : Limits::max();
}

}  // namespace

Spinner::Spinner(const String& type, const String& name) : Window(type, name) {
    addProperties({&currentValue, &stepSize, &minimumValue, &maximumValue, &textInputMode});
}

Editbox* Spinner::getEditbox() const {
    return getOwnChild<Editbox>(*this, EditboxNameSuffix);
}
PushButton* Spinner::getIncreaseButton() const {
    return getOwnChild<PushButton>(*this, IncreaseButtonNameSuffix);
}
PushButton* Spinner::getDecreaseButton() const {
    return getOwnChild<PushButton>(*this, DecreaseButtonNameSuffix);
}

void Spinner::initialiseComponents() {
    for (PushButton* button : {getIncreaseButton(), getDecreaseButton()}) {
        // A quick second press has to arrive as a plain press and not as a double click, or it
        // would not step the value. While a button is held, auto-repeat sends further presses and
        // thus further steps.
        button->setWantsMultiClickEvents(false);
        button->setMouseAutoRepeatEnabled(true);
    }
    getIncreaseButton()->subscribeEvent(EventMouseButtonDown,
                                        {&Spinner::handleIncreasePressed, this});
    getDecreaseButton()->subscribeEvent(EventMouseButtonDown,
                                        {&Spinner::handleDecreasePressed, this});
    getEditbox()->subscribeEvent(EventTextChanged, {&Spinner::handleEditTextChange, this});
    getEditbox()->setValidationString(ValidTexts[d_inputMode]);
    showValue();
    performChildWindowLayout();
}

int Spinner::writePropertiesXML(XMLSerializer& xml) const {
    return writeBehind(Window::writePropertiesXML(xml), {&currentValue}, *this, xml);
}

// --- Value and limits

void Spinner::setCurrentValue(double value) {
    // Compares the value before clamping it. If 101 is typed at a maximum and value of 100, the
    // code goes on, writes "100" over the typed text and reports a change.
    if (value == d_currentValue) return;
    // The minimum is applied last, so it wins if the limits cross: a minimum of 10 and a maximum
    // of 5 give 10.
    d_currentValue = std::max(std::min(value, d_maxValue), d_minValue);
    // When the user shortens "-7" to "-", the value becomes 0. Showing it would replace the "-" by
    // "0" and make it impossible to go on typing a negative number.
    if (d_currentValue != 0 || !isUnfinished(getEditbox()->getText())) showValue();
    tell(this, &Spinner::onValueChanged);
}

void Spinner::setStepSize(double step) {
    if (step == d_stepSize) return;
    d_stepSize = step;
    tell(this, &Spinner::onStepChanged);
}

void Spinner::setMaximumValue(double value) {
    if (value == d_maxValue) return;
    d_maxValue = value;
    tell(this, &Spinner::onMaximumValueChanged);
    // The value follows the limit after the limit's own event, whose handlers can therefore still
    // see a value above the maximum.
    if (d_currentValue > value) setCurrentValue(value);
}

void Spinner::setMinimumValue(double value) {
    if (value == d_minValue) return;
    d_minValue = value;
    tell(this, &Spinner::onMinimumValueChanged);
    if (d_currentValue < value) setCurrentValue(value);
}

bool Spinner::step(const EventArgs& e, double way) {
    // The cast needs a mouse event, so this may be called just for mouse button events. Other
    // buttons return false and leave the value alone.
    if (static_cast<const MouseEventArgs&>(e).button != LeftButton) return false;
    setCurrentValue(d_currentValue + way);
    return true;
}

// --- Text

void Spinner::setTextInputMode(TextInputMode mode) {
    if (mode == d_inputMode) return;
    // The mode serves as an index into ValidTexts, so a value outside the enumeration has to be
    // stopped here.
    if (mode < FloatingPoint || mode > Octal)
        throw InvalidRequestException(
            "Spinner::setTextInputMode - An unknown TextInputMode was specified.");
    d_inputMode = mode;
    // The new pattern comes before the new text, because the old one could reject it: in Integer
    // mode "FF" would not be valid.
    getEditbox()->setValidationString(ValidTexts[mode]);
    showValue();
    tell(this, &Spinner::onTextInputModeChanged);
}

void Spinner::showValue() {
    Editbox* const editbox = getEditbox();
    // Without muting, the new text would come back through handleEditTextChange() and replace the
    // value by its shown form. In Integer mode, 2.5 would lose its fraction.
    editbox->setMutedState(true);
    editbox->setText(getTextFromValue());
    editbox->setMutedState(false);
}

String Spinner::getTextFromValue() const {
    if (d_inputMode == FloatingPoint) return writeDecimal(d_currentValue);
    if (d_inputMode == Integer) return std::to_string(toWhole<int32_t>(d_currentValue));
    char text[16];
    std::snprintf(text, sizeof text, d_inputMode == Octal ? "%o" : "%X",
                  static_cast<uint32_t>(toWhole<int64_t>(d_currentValue)));
    return text;
}

double Spinner::getValueFromText() const {
    const String& text = getEditbox()->getText();
    // Counts as 0 instead of reaching readNumber(), which would throw because there is no digit.
    if (isUnfinished(text)) return 0;
    switch (d_inputMode) {
        case FloatingPoint:
            return readNumber<double>(text.c_str());
        case Integer:
            return readNumber<int32_t>(text.c_str(), 10);
        case Hexadecimal:
            return readNumber<uint32_t>(text.c_str(), 16);
        default:
            return readNumber<uint32_t>(text.c_str(), 8);
    }
}

bool Spinner::handleEditTextChange(const EventArgs&) {
    // This calls onTextChanged(), which finds both texts equal and returns. So the text does not
    // travel back to the edit box.
    setText(getEditbox()->getText());
    setCurrentValue(getValueFromText());
    return true;
}

void Spinner::onTextChanged(WindowEventArgs& e) {
    Editbox* const editbox = getEditbox();
    if (editbox->getText() == getText()) return;
    // The edit box's event is not muted here, so a text set on the spinner is also read as its new
    // value.
    editbox->setText(getText());
    ++e.handled;
    Window::onTextChanged(e);
}

void Spinner::onFontChanged(WindowEventArgs& e) {
    // Without a look there is no edit box yet that could take the font.
    if (!getLookNFeel().empty()) getEditbox()->setFont(getFont());
    Window::onFontChanged(e);
}

void Spinner::onActivated(ActivationEventArgs& e) {
    if (isActive()) return;
    Window::onActivated(e);
    Editbox* const editbox = getEditbox();
    // Typing has to reach the edit box, so activating the spinner passes the activation on to it.
    if (!editbox->isActive()) editbox->activate();
}

}  // namespace GUI
