#include "GUI/include/elements/Spinner.h"

#include "GUI/include/elements/Editbox.h"
#include "GUI/include/Exceptions.h"
#include "tests/GUI/elements/Widgets.h"

namespace GUI {
namespace {

// The edit box is 80 pixels wide, and the buttons take the other 20 pixels.
class SpinnerTest : public Widgets {
protected:
    SpinnerTest() {
        addType("Test/Spinner", "GUI/Spinner",
                {{{"GUI/Editbox", "__auto_editbox__", {{0, 0}, {0, 0}, {0, 80}, {1, 0}}},
                  {"GUI/PushButton", "__auto_incbtn__", {{0, 80}, {0, 0}, {1, 0}, {0.5f, 0}}},
                  {"GUI/PushButton", "__auto_decbtn__", {{0, 80}, {0.5f, 0}, {1, 0}, {1, 0}}}}});
        spinner = add<Spinner>("spinner", Rect(0, 0, 100, 40), "Test/Spinner");
        log.listen(spinner, {"ValueChanged", "MinimumValueChanged"});
    }
    // Empties the edit box and types a text. Returns what the edit box then contains.
    std::string typeAnew(const char* text) {
        spinner->getEditbox()->setText("");
        spinner->getEditbox()->activate();
        type(text);
        return this->text();
    }
    std::string text() const { return spinner->getEditbox()->getText().c_str(); }

    Spinner* spinner;
};

TEST_F(SpinnerTest, NumbersAreWrittenInTheirMode) {
    const struct {
        const char* mode;
        double value;
        const char* text;
    } cases[] = {{"FloatingPoint", 2.5, "2.5"},   {"FloatingPoint", 3, "3"},
                 {"FloatingPoint", -0.1, "-0.1"}, {"FloatingPoint", 1e12, "1.000000e+12"},
                 {"Integer", -7.9, "-7"},         {"Integer", 1e12, "2147483647"},
                 {"Hexadecimal", 255, "FF"},      {"Octal", 8, "10"}};
    spinner->setMaximumValue(1e15);
    log.listen(spinner, {"TextInputModeChanged"});
    spinner->setProperty("TextInputMode", "FloatingPoint");
    EXPECT_EQ(log.take(), "spinner:TextInputModeChanged");
    for (const auto& c : cases) {
        spinner->setProperty("TextInputMode", c.mode);
        spinner->setCurrentValue(c.value);
        EXPECT_EQ(text(), c.text);
        EXPECT_EQ(spinner->getCurrentValue(), c.value) << "not what is left of it in the text";
    }
    spinner->setProperty("TextInputMode", "Hexadecimal");
    EXPECT_EQ(text(), "8");
    spinner->setCurrentValue(30);
    spinner->setProperty("TextInputMode", "Octal");
    EXPECT_EQ(text(), "36");
    EXPECT_THROW(spinner->setTextInputMode(static_cast<Spinner::TextInputMode>(4)),
                 InvalidRequestException);
}

TEST_F(SpinnerTest, NumbersAreReadWhileTheyAreTyped) {
    const struct {
        const char* mode;
        const char* typed;
        const char* text;
        double value;
    } cases[] = {{"FloatingPoint", "-", "-", 0},
                 {"FloatingPoint", "-.", "-.", 0},
                 {"FloatingPoint", "-.5", "-0.5", -0.5},
                 {"FloatingPoint", "2.x5", "2.5", 2.5},
                 {"Integer", "12", "12", 12},
                 {"Integer", "99999999999999999999", "32767", 32767},
                 {"Hexadecimal", "ff", "FF", 255},
                 {"Octal", "187", "17", 15}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.typed);
        spinner->setProperty("TextInputMode", c.mode);
        spinner->setCurrentValue(1);
        EXPECT_EQ(typeAnew(c.typed), c.text);
        EXPECT_EQ(spinner->getCurrentValue(), c.value);
    }
}

TEST_F(SpinnerTest, AHeldButtonCountsToTheLimit) {
    spinner->setMaximumValue(3);
    press(90, 10);
    EXPECT_EQ(text(), "1");
    wait(0.25f);
    EXPECT_EQ(text(), "1");
    wait(1);
    EXPECT_EQ(text(), "3");
    release(90, 10);
    spinner->setStepSize(2);
    tap(90, 30);
    EXPECT_EQ(spinner->getCurrentValue(), 1);
}

TEST_F(SpinnerTest, ItCountsNoFurtherOnceTheFingerHasLeftTheButton) {
    press(90, 10);
    slide(200, 10);
    wait(1);
    EXPECT_EQ(text(), "1");
    release(200, 10);
    tap(90, 10);
    EXPECT_EQ(text(), "2");
}

TEST_F(SpinnerTest, ALimitMovesTheValue) {
    spinner->setMinimumValue(5);
    EXPECT_EQ(log.take(), "spinner:MinimumValueChanged spinner:ValueChanged");
    EXPECT_EQ(text(), "5");
    spinner->setProperty("CurrentValue", "4");
    EXPECT_EQ(spinner->getProperty("CurrentValue"), "5.000000");
    spinner->getEditbox()->setText("-");
    EXPECT_EQ(text(), "5");
}

}  // namespace
}  // namespace GUI
