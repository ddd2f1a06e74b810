/*
 * Checks how property values are turned into text and read back, how a named property reaches its
 * object, and what the XML serializer writes. The tests build on each other: first the bare
 * converters, then MemberProperty, which binds a getter and a setter of the small class Lamp to a
 * name, then whole XML output compared as text. Where a property is added to a Lamp, it is
 * declared before the Lamp and so outlives the object that points to it.
 */
#include <gtest/gtest.h>

#include <sstream>

#include "GUI/include/Exceptions.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/include/PropertySet.h"
#include "GUI/include/XMLSerializer.h"

namespace GUI {
namespace {

using Helper = PropertyHelper;

TEST(PropertyHelper, WritesEachTypeInItsForm) {
    // Floats keep six significant digits, so 1234567 loses its last digit and becomes 1.23457e+06.
    const std::pair<String, const char*> cases[] = {
        {Helper::floatToString(1), "1"},
        {Helper::floatToString(0.1f), "0.1"},
        {Helper::floatToString(1234567), "1.23457e+06"},
        {Helper::floatToString(-0.00001f), "-1e-05"},
        {Helper::intToString(-7), "-7"},
        {Helper::uintToString(4294967295), "4294967295"},
        {Helper::int64_tToString(-5000000000), "-5000000000"},
        {Helper::boolToString(true), "True"},
        {Helper::sizeToString({10, 2.5f}), "w:10 h:2.5"},
        {Helper::rectToString({1, 2, 3, 4}), "l:1 t:2 r:3 b:4"},
        {Helper::udimToString({0.5f, 10}), "{0.5,10}"},
        {Helper::urectToString({{0, 1}, {0, 2}, {1, -3}, {1, -4}}), "{{0,1},{0,2},{1,-3},{1,-4}}"},
        {Helper::uboxToString({{0, 1}, {0, 2}, {0, 3}, {0, 4}}),
         "{top:{0,1},left:{0,2},bottom:{0,3},right:{0,4}}"},
        {Helper::colourToString(0x0000FF0F), "0000FF0F"},
        {Helper::colourRectToString(ColourRect(1, 2, 3, 4)),
         "tl:00000001 tr:00000002 bl:00000003 br:00000004"},
    };
    for (const auto& [written, expected] : cases) EXPECT_EQ(written, expected);
}

TEST(PropertyHelper, ReadsWhatItWrites) {
    // These values survive six significant digits. One like 1234567 would not: it is written as
    // 1.23457e+06 and would come back as 1234570.
    const URect rect({0.25f, 1}, {0, -2.5f}, {1, -3}, {1e-3f, 4});
    EXPECT_EQ(Helper::stringToURect(Helper::urectToString(rect)), rect);
    const UBox box({0, 1}, {0, 2}, {0, 3}, {0.5f, 4});
    EXPECT_EQ(Helper::stringToUBox(Helper::uboxToString(box)), box);
    const ColourRect colours(0xFF112233, 0x80FFFFFF, 0, 0xFF000000);
    EXPECT_EQ(Helper::stringToColourRect(Helper::colourRectToString(colours)), colours);
}

// A reader takes the leading part of the text that fits and keeps a default for the rest, so a bad
// text ends in a value and not in an exception.
TEST(PropertyHelper, TakesWhatATextSuppliesAndNeverFails) {
    EXPECT_EQ(Helper::stringToFloat("abc"), 0);
    EXPECT_EQ(Helper::stringToFloat(" \t+2.5px"), 2.5f);
    EXPECT_EQ(Helper::stringToFloat("nan"), 0);
    EXPECT_EQ(Helper::stringToInt("  -12 apples"), -12);
    // The number lies beyond the 64-bit range and is held at the limit instead of wrapping round.
    EXPECT_EQ(Helper::stringToInt64("99999999999999999999"), INT64_MAX);
    EXPECT_FALSE(Helper::stringToBool("TRUE") || Helper::stringToBool("1"));
    EXPECT_TRUE(Helper::stringToBool("true") && Helper::stringToBool("True"));
    EXPECT_EQ(Helper::stringToUDim("{0.5}"), UDim(0.5f, 0));
    // Blanks and missing closing braces do no harm. The second pair yields 0.5, then meets a
    // letter, so its second number stays 0.
    EXPECT_EQ(Helper::stringToUVector2(" { { 1 , 2 } , { 0.5 , x"), UVector2({1, 2}, {0.5f, 0}));
    EXPECT_EQ(Helper::stringToUDim(fromUtf8("{1,\xE4\xB8\xAD}")), UDim(1, 0));
    // Digits fill the colour from the low end, so six of them leave alpha at 00. A text without a
    // leading hex digit gives opaque black instead.
    EXPECT_EQ(Helper::stringToColour("FFFFFF").getARGB(), 0x00FFFFFFu);
    EXPECT_EQ(Helper::stringToColour("+FF").getARGB(), 0x000000FFu);
    EXPECT_EQ(Helper::stringToColour("none").getARGB(), 0xFF000000u);
    // Without corner labels, one colour serves the whole rectangle. With labels, the corners that
    // are absent become opaque black.
    EXPECT_EQ(Helper::stringToColourRect("FF00FF00"), ColourRect(0xFF00FF00));
    EXPECT_EQ(Helper::stringToColourRect("tl:80000000 tr:FFFFFFFF"),
              ColourRect(0x80000000, 0xFFFFFFFF, 0xFF000000, 0xFF000000));
    EXPECT_EQ(Helper::stringToRect(String(std::string(5000, ' '))), Rect());
}

TEST(PropertyHelper, FindsTheNamesOfAnImage) {
    String imageset, image;
    EXPECT_TRUE(Helper::readImageNames(" set:Icons  image: Sword\n", imageset, image));
    EXPECT_EQ(imageset + "/" + image, "Icons/Sword");
    // Both labels must be there and each must be followed by a name.
    for (const char* text : {"", "Icons Sword", "set:Icons", "set:Icons image:", "set: image:"})
        EXPECT_FALSE(Helper::readImageNames(text, imageset, image)) << text;
    EXPECT_EQ(Helper::imageToString(nullptr), "");
}

class Lamp : public PropertySet {
public:
    float getBrightness() const { return d_brightness; }
    void setBrightness(float value) { d_brightness = value; }
    const String& getLabel() const { return d_label; }
    void setLabel(const String& label) { d_label = label; }

private:
    float d_brightness = 1;
    String d_label;
};

TEST(PropertySet, ReachesItsReceiverByName) {
    // SixDecimals fixes the written form, so 0.25 reads back as 0.250000. The default text has to
    // be given in that same form.
    MemberProperty<&Lamp::getBrightness, &Lamp::setBrightness, SixDecimals> brightness("Brightness",
                                                                                       "1.000000");
    MemberProperty<&Lamp::getLabel, &Lamp::setLabel> label("Label");
    Lamp lamp;
    lamp.addProperty(&brightness);
    lamp.addProperty(&label);
    EXPECT_TRUE(lamp.isPropertyDefault("Brightness"));

    lamp.setProperty("Brightness", "0.25");
    lamp.setProperty("Label", "Night");
    EXPECT_EQ(lamp.getBrightness(), 0.25f);
    EXPECT_EQ(lamp.getProperty("Brightness"), "0.250000");
    EXPECT_EQ(lamp.getProperty("Label"), "Night");
    EXPECT_FALSE(lamp.isPropertyDefault("Brightness"));
    EXPECT_EQ(lamp.getPropertyDefault("Brightness"), "1.000000");

    EXPECT_THROW(lamp.addProperty(&label), AlreadyExistsException);
    EXPECT_THROW(lamp.addProperty(nullptr), NullObjectException);
    lamp.removeProperty("Label");
    EXPECT_THROW(lamp.setProperty("Label", ""), UnknownObjectException);
}

TEST(PropertySet, IsWrittenWithLongValuesAsText) {
    // The last argument keeps `hidden` out of the XML, although its getter returns the same label
    // text.
    MemberProperty<&Lamp::getLabel, &Lamp::setLabel> label("Label"), hidden("Hidden", "", false);
    Lamp lamp;
    std::ostringstream written;
    {
        // The block ends the serializer's life before the output is compared.
        XMLSerializer xml(written);
        // Inside an attribute, a line break is written as a backslash and an n, which the raw
        // string below shows literally.
        xml.openTag("Window").attribute("Tip", "one\ntwo");
        lamp.setLabel("a & b");
        label.writeXMLToStream(&lamp, xml);
        // A property value with a line break moves from the Value attribute to the element's text,
        // where the break is kept as it is.
        lamp.setLabel("one\n<two>");
        label.writeXMLToStream(&lamp, xml);
        hidden.writeXMLToStream(&lamp, xml);
        xml.closeTag();
    }
    EXPECT_EQ(written.str(), R"(<?xml version="1.0" encoding="UTF-8"?>

<Window Tip="one\ntwo" >
    <Property Name="Label" Value="a &amp; b" />
    <Property Name="Label" >one
&lt;two&gt;</Property>
</Window>
)");
}

TEST(XMLSerializer, WritesNothingMoreAfterAnError) {
    std::ostringstream written;
    XMLSerializer xml(written);
    // The text has already ended the start tag, so a late attribute is an error. From then on
    // closeTag adds nothing, and the output ends with the six characters checked below.
    xml.openTag("A").text("x").attribute("Late", "1").closeTag();
    EXPECT_FALSE(xml);
    EXPECT_EQ(written.str().substr(written.str().size() - 6), "\n<A >x");

    std::ostringstream full;
    XMLSerializer cut(full);
    cut.openTag("A");
    // A failure of the stream itself puts the serializer in the same failed state as a wrong order
    // of calls.
    full.setstate(std::ios::badbit);
    EXPECT_FALSE(cut.text("x"));
}

}  // namespace
}  // namespace GUI
