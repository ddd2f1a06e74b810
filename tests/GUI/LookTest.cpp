/*
 * Checks how looks are read from XML, drawn for a window and written back. A test builds a piece
 * of XML, and read() passes it through a file to the WidgetLookManager. drawWindow() then renders
 * the "Normal" state into the window's geometry buffer and returns the quads that the renderer
 * recorded, whose areas and colours are compared with worked-out numbers. Those numbers rest on
 * the fixture's window of 200 x 80 pixels and its "art" images. A look has to be read before
 * setLookNFeel() can give it to the window.
 */
#include <sstream>

#include "GUI/include/Exceptions.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/skin/WidgetLookManager.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"
#include "GUI/include/WindowRenderer.h"
#include "tests/GUI/Fonts.h"
#include "tests/platform/Allocations.h"

namespace GUI {
namespace {

// Draws the "Normal" state without extra colours. drawWindow() bypasses render() so that it can
// pass modColours.
class Plain : public WindowRenderer {
public:
    explicit Plain(const String& name) : WindowRenderer(name, "Window") {}
    void render() override { getLookNFeel().getStateImagery("Normal").render(*getWindow()); }
};

const std::string WholeArea =
    R"(<Area><Dim type="LeftEdge"><AbsoluteDim value="0"/></Dim>
             <Dim type="TopEdge"><AbsoluteDim value="0"/></Dim>
             <Dim type="Width"><UnifiedDim scale="1" type="Width"/></Dim>
             <Dim type="Height"><UnifiedDim scale="1" type="Height"/></Dim></Area>)";
// Refers to "main", the name that section() gives by default; the two have to agree for anything
// to be drawn.
const std::string NormalState =
    R"(<StateImagery name="Normal"><Layer><Section section="main"/></Layer></StateImagery>)";

std::string section(const std::string& content, const std::string& name = "main") {
    return "<ImagerySection name=\"" + name + "\">" + content + "</ImagerySection>";
}

class Looks : public Fonts {
protected:
    using Quads = std::vector<RecordingRenderer::Quad>;

    // The "Plain" factory has to be registered before setWindowRenderer() asks for it by name.
    Looks() {
        makeFont("latin");
        WindowRendererManager::getSingleton().addFactory<Plain>("Plain");
        // Images for a frame that is 4 pixels thick, and one image of 30 x 7 pixels.
        Imageset& art =
            ImagesetManager::getSingleton().create("art", renderer.createTexture({64, 64}));
        for (const char* image : {"corner", "edge", "fill"})
            art.defineImage(image, Rect(0, 0, 4, 4), Vector2());
        art.defineImage("tile", Rect(10, 20, 40, 27), Vector2(1, 0));

        window = windows().createWindow("DefaultWindow", "window");
        // Each pair is a scale of the parent's size and an offset in pixels, for left, top, right
        // and bottom. With scales of 0 the window is 200 x 80 whatever its parent's size.
        window->setArea({{0, 0}, {0, 0}, {0, 200}, {0, 80}});
        window->setWindowRenderer("Plain");
    }

    static WindowManager& windows() { return WindowManager::getSingleton(); }
    static WidgetLookManager& looks() { return WidgetLookManager::getSingleton(); }

    void read(const std::string& content) {
        WriteDisk("look.xml", "<Skin>" + content + "</Skin>");
        looks().parseLookNFeelSpecification("look.xml");
    }
    // The reference is to the look that the manager holds. Reading the same name again replaces
    // that look, which is deleted once no window uses it, so the reference has to be fetched anew
    // after such a read.
    const WidgetLookFeel& read(const std::string& name, const std::string& content) {
        read("<WidgetLook name=\"" + name + "\">" + content + "</WidgetLook>");
        return looks().getWidgetLook(name);
    }
    // The look is fetched by name, not taken from the window. After a look is read again this
    // draws the new one, while the window still has the properties and children of the former
    // until setLookNFeel() is called. reset() comes first because rendering adds to what the
    // buffer holds.
    Quads drawWindow(const ColourRect* modColours = nullptr) {
        GeometryBuffer& buffer = window->getGeometryBuffer();
        buffer.reset();
        looks()
            .getWidgetLook(window->getLookNFeel())
            .getStateImagery("Normal")
            .render(*window, modColours);
        renderer.beginRendering();
        buffer.draw();
        return renderer.getQuads();
    }
    // Draws a section with this one component.
    Quads drawComponent(const std::string& component) {
        // The name is the same for every component, so setLookNFeel() has to follow each read to
        // move the window to the new look.
        read("Test/Look", section(component) + NormalState);
        window->setLookNFeel("Test/Look");
        return drawWindow();
    }

    Window* window;
};

// Each dimension stands as the Width of an otherwise empty area, so the pixel rectangle (0, 0,
// value, 0) shows its value alone. The child, the text and the property Indent are set up first
// because WidgetDim, FontDim and PropertyDim read them when the area is measured.
TEST_F(Looks, DimensionsAreWorkedOutForTheWindow) {
    Window* const child = windows().createWindow("DefaultWindow", "window__auto_bar__");
    window->addChildWindow(child);
    // In a parent of 200 x 80 the left edge is 0.5 * 200 + 3 = 103 and the right edge 200, so the
    // width is 97; the height is 25 - 5 = 20.
    child->setArea({{0.5f, 3}, {0, 5}, {1, 0}, {0, 25}});
    window->setUserString("unused", "");
    // This look only serves to put Indent on the window. The looks in the loops are read but not
    // set, so the property stays.
    read("Test/Properties", R"(<PropertyDefinition name="Indent" initialValue="{0.25,3}"/>)");
    window->setLookNFeel("Test/Properties");
    window->setText("text");
    ImagesetManager::getSingleton().get("art").defineImage("low", Rect(0, 0, 4, 4), Vector2(2, 5));
    Font& font = FontManager::getSingleton().get("latin");
    const std::string scaled = R"(<UnifiedDim scale="0.5" offset="10" type=)";
    // The scaled cases are 0.5 * 200 + 10 = 110 across and 0.5 * 80 + 10 = 50 down. An image gives
    // the edges of its rectangle in the imageset, so "tile" has the right edge 40 but the width
    // 30. What is missing counts as 0: the unknown font leaves only the padding of 2. A FontDim
    // for an extent without a string measures the window's text. For Indent the type tells which
    // side is scaled: 0.25 * 200 + 3 = 53 or 0.25 * 80 + 3 = 23. Dividing by 0 gives 0.
    const struct {
        std::string dimension;
        float value;
    } cases[] = {
        {R"(<AbsoluteDim value="7.5"/>)", 7.5f},
        {scaled + R"("Width"/>)", 110},
        {scaled + R"("Height"/>)", 50},
        {scaled + R"("RightEdge"/>)", 110},
        {scaled + R"("YPosition"/>)", 50},
        {R"(<ImageDim imageset="art" image="tile" dimension="Width"/>)", 30},
        {R"(<ImageDim imageset="art" image="tile" dimension="Height"/>)", 7},
        {R"(<ImageDim imageset="art" image="tile" dimension="LeftEdge"/>)", 10},
        {R"(<ImageDim imageset="art" image="tile" dimension="TopEdge"/>)", 20},
        {R"(<ImageDim imageset="art" image="tile" dimension="RightEdge"/>)", 40},
        {R"(<ImageDim imageset="art" image="tile" dimension="BottomEdge"/>)", 27},
        {R"(<ImageDim imageset="art" image="tile" dimension="XOffset"/>)", 1},
        {R"(<ImageDim imageset="art" image="low" dimension="YOffset"/>)", 5},
        {R"(<ImageDim imageset="art" image="missing" dimension="Width"/>)", 0},
        {R"(<WidgetDim dimension="Height"/>)", 80},
        {R"(<WidgetDim widget="__auto_bar__" dimension="LeftEdge"/>)", 103},
        {R"(<WidgetDim widget="__auto_bar__" dimension="TopEdge"/>)", 5},
        {R"(<WidgetDim widget="__auto_bar__" dimension="RightEdge"/>)", 200},
        {R"(<WidgetDim widget="__auto_bar__" dimension="BottomEdge"/>)", 25},
        {R"(<WidgetDim widget="__auto_bar__" dimension="Width"/>)", 97},
        {R"(<WidgetDim widget="__auto_bar__" dimension="Height"/>)", 20},
        {R"(<WidgetDim widget="__auto_bar__" dimension="XOffset"/>)", 0},
        {R"(<FontDim type="LineSpacing" padding="3"/>)", font.getLineSpacing() + 3},
        {R"(<FontDim font="latin" string="abc" type="HorzExtent"/>)", font.getTextExtent("abc")},
        {R"(<FontDim font="latin" type="HorzExtent"/>)", font.getTextExtent("text")},
        {R"(<FontDim font="latin" type="Baseline" padding="2"/>)", font.getBaseline() + 2},
        {R"(<FontDim font="missing" type="Baseline" padding="2"/>)", 2},
        {R"(<PropertyDim name="Alpha"/>)", 1},
        {R"(<PropertyDim name="Indent" type="Width"/>)", 0.25f * 200 + 3},
        {R"(<PropertyDim name="Indent" type="Height"/>)", 0.25f * 80 + 3},
        // Operators are evaluated from the right: 10 - (4 * 2)
        {R"(<AbsoluteDim value="10"><DimOperator op="Subtract"><AbsoluteDim value="4">
            <DimOperator op="Multiply"><AbsoluteDim value="2"/></DimOperator></AbsoluteDim>
            </DimOperator></AbsoluteDim>)",
         2},
        {R"(<AbsoluteDim value="10"><DimOperator op="Add"><AbsoluteDim value="4"/>
            </DimOperator></AbsoluteDim>)",
         14},
        {R"(<AbsoluteDim value="10"><DimOperator op="Divide"><AbsoluteDim value="4"/>
            </DimOperator></AbsoluteDim>)",
         2.5f},
        {R"(<AbsoluteDim value="10"><DimOperator op="Divide"><AbsoluteDim value="0"/>
            </DimOperator></AbsoluteDim>)",
         0},
        {"", 0},
    };
    // Each case is read and measured twice with the same result, yet the messages about the
    // missing image and font must be logged only once.
    for (const auto& c : cases)
        for (int i = 0; i < 2; ++i) {
            const WidgetLookFeel& look =
                read("Test/Look", R"(<NamedArea name="area"><Area><Dim type="Width">)" +
                                      c.dimension + "</Dim></Area></NamedArea>");
            EXPECT_EQ(look.getNamedArea("area").getArea().getPixelRect(*window),
                      Rect(0, 0, c.value, 0))
                << c.dimension;
        }
    EXPECT_EQ(log.countOf("There is no image 'missing'"), 1u);
    EXPECT_EQ(log.countOf("there is no font 'missing'"), 1u);
    // These are read without complaint and throw only when the area is measured, so read() stands
    // outside the EXPECT_THROW. The last three lack the type or dimension that says what to
    // measure.
    for (const std::string wrong :
         {R"(<PropertyDim name="Alpha" type="LeftEdge"/>)", R"(<UnifiedDim scale="1"/>)",
          R"(<ImageDim imageset="art" image="tile"/>)", "<WidgetDim/>"}) {
        const WidgetLookFeel& look =
            read("Test/Look", R"(<NamedArea name="area"><Area><Dim type="Width">)" + wrong +
                                  "</Dim></Area></NamedArea>");
        EXPECT_THROW(look.getNamedArea("area").getArea().getPixelRect(*window),
                     InvalidRequestException)
            << wrong;
    }
}

// The Dims may come in any order, and a size may replace the far edge: a top of 5 and a height of
// 20 put the bottom at 25.
TEST_F(Looks, AnAreaLiesInItsContainer) {
    const WidgetLookFeel& look = read("Test/Look",
                                      R"(<NamedArea name="edges"><Area>
        <Dim type="Height"><AbsoluteDim value="20"/></Dim>
        <Dim type="RightEdge"><UnifiedDim scale="0.25" type="RightEdge"/></Dim>
        <Dim type="TopEdge"><AbsoluteDim value="5"/></Dim>
        <Dim type="LeftEdge"><AbsoluteDim value="10"/></Dim></Area></NamedArea>
        <NamedArea name="property"><Area><AreaProperty name="UnifiedAreaRect"/></Area></NamedArea>)");
    // The container is 200 wide, so the right edge is 100 + 0.25 * 200 = 150 and the left one 100
    // + 10 = 110. An area taken from a property is not moved by the container.
    const Rect container(100, 40, 300, 140);
    const ComponentArea& edges = look.getNamedArea("edges").getArea();
    EXPECT_EQ(edges.getPixelRect(*window), Rect(10, 5, 50, 25));
    EXPECT_EQ(edges.getPixelRect(*window, container), Rect(110, 45, 150, 65));
    EXPECT_EQ(look.getNamedArea("property").getArea().getPixelRect(*window, container),
              Rect(0, 0, 200, 80));
}

TEST_F(Looks, AFrameFillsItsArea) {
    std::string images;
    for (const char* part :
         {"TopLeftCorner", "TopRightCorner", "BottomLeftCorner", "BottomRightCorner", "TopEdge",
          "BottomEdge", "LeftEdge", "RightEdge", "Background"})
        images += std::string(R"(<Image imageset="art" image="edge" type=")") + part + "\"/>";
    // The colours grow redder from left to right, and bluer from top to bottom.
    images +=
        R"(<Colours topLeft="FF000000" topRight="FFFF0000" bottomLeft="FF0000FF" bottomRight="FFFF00FF"/>)";
    const Quads quads =
        drawComponent("<FrameComponent>" + WholeArea + images + "</FrameComponent>");
    const Rect expected[] = {{0, 0, 4, 4},       {196, 0, 200, 4},  {0, 76, 4, 80},
                             {196, 76, 200, 80}, {4, 0, 196, 4},    {4, 76, 196, 80},
                             {0, 4, 4, 76},      {196, 4, 200, 76}, {4, 4, 196, 76}};
    ASSERT_EQ(quads.size(), std::size(expected));
    for (size_t i = 0; i < quads.size(); ++i) {
        EXPECT_EQ(quads[i].area, expected[i]) << i;
        // The colours span the whole area and each quad gets its cut of them: red is 255 * x / 200
        // and blue 255 * y / 80. The top right corner starts at x = 196, where red is about 250.
        EXPECT_NEAR(quads[i].topLeftARGB >> 16 & 0xFF, 255 * expected[i].d_left / 200, 1) << i;
        EXPECT_NEAR(quads[i].topLeftARGB & 0xFF, 255 * expected[i].d_top / 80, 1) << i;
        EXPECT_NEAR(quads[i].bottomRightARGB >> 16 & 0xFF, 255 * expected[i].d_right / 200, 1) << i;
        EXPECT_NEAR(quads[i].bottomRightARGB & 0xFF, 255 * expected[i].d_bottom / 80, 1) << i;
    }

    // An image without a type is the background. The unknown image 'none' draws nothing and takes
    // no room, so the background covers the whole area.
    const Quads alone = drawComponent("<FrameComponent>" + WholeArea +
                                      R"(<Image imageset="art" image="fill"/>
        <Image imageset="art" image="none" type="TopEdge"/></FrameComponent>)");
    ASSERT_EQ(alone.size(), 1u);
    EXPECT_EQ(alone[0].area, Rect(0, 0, 200, 80));
}

// An edge starts where the corner's image ends, offset included, and runs to the area's border
// where a corner is missing.
TEST_F(Looks, TheEdgesOfAFrameReachToItsCorners) {
    Imageset& art = ImagesetManager::getSingleton().get("art");
    // 8 x 6 pixels moved by (1, 2) end at (9, 8), so the top edge starts at x = 9 and the left one
    // at y = 8.
    art.defineImage("first", Rect(0, 0, 8, 6), Vector2(1, 2));
    // Starts at x = 200 - 7 - 2 = 191 and y = 80 - 9 - 3 = 68, where the bottom and the right edge
    // stop.
    art.defineImage("last", Rect(0, 0, 7, 9), Vector2(-2, -3));
    art.defineImage("left", Rect(0, 0, 3, 5), Vector2());
    const std::pair<const char*, const char*> parts[] = {
        {"TopLeftCorner", "first"}, {"BottomRightCorner", "last"}, {"TopEdge", "edge"},
        {"BottomEdge", "edge"},     {"LeftEdge", "left"},          {"RightEdge", "edge"},
        {"Background", "fill"}};
    std::string images;
    for (const auto& [part, image] : parts)
        images +=
            std::string(R"(<Image imageset="art" image=")") + image + "\" type=\"" + part + "\"/>";
    const Quads quads =
        drawComponent("<FrameComponent>" + WholeArea + images + "</FrameComponent>");
    // The background is bounded by the thickness of the edges, not by the corners: 3 pixels at the
    // left and 4 at the other sides. It therefore overlaps the first corner.
    const Rect expected[] = {{1, 2, 9, 8},  {191, 68, 198, 77}, {9, 0, 200, 4}, {0, 76, 191, 80},
                             {0, 8, 3, 80}, {196, 0, 200, 68},  {3, 4, 196, 76}};
    ASSERT_EQ(quads.size(), std::size(expected));
    for (size_t i = 0; i < quads.size(); ++i)
        EXPECT_EQ(quads[i].area, expected[i]) << parts[i].first;
}

// The image is 30 x 7, and its offset adds 1 to x after the formatting. Centred that is (200 - 30)
// / 2 + 1 = 86, right-aligned 200 - 30 + 1 = 171, and stretched 1 to 201, past the area. Tiles are
// cut at the area's edge instead: 200 / 30 needs 7 of them, and the last covers only 181 to 200.
TEST_F(Looks, AnImageIsPlacedStretchedOrTiled) {
    const struct {
        const char* horizontal;
        const char* vertical;
        std::vector<Rect> areas;
    } cases[] = {
        {"LeftAligned", "TopAligned", {{1, 0, 31, 7}}},
        {"CentreAligned", "BottomAligned", {{86, 73, 116, 80}}},
        {"RightAligned", "CentreAligned", {{171, 37, 201, 44}}},  // 36.5 rounds up
        {"Stretched", "Stretched", {{1, 0, 201, 80}}},
        {"Tiled",
         "TopAligned",
         {{1, 0, 31, 7},
          {31, 0, 61, 7},
          {61, 0, 91, 7},
          {91, 0, 121, 7},
          {121, 0, 151, 7},
          {151, 0, 181, 7},
          {181, 0, 200, 7}}},
    };
    for (const auto& c : cases) {
        const Quads quads = drawComponent(
            "<ImageryComponent>" + WholeArea + R"(<Image imageset="art" image="tile"/>)" +
            "<HorzFormat type=\"" + c.horizontal + "\"/><VertFormat type=\"" + c.vertical +
            "\"/></ImageryComponent>");
        ASSERT_EQ(quads.size(), c.areas.size()) << c.horizontal;
        for (size_t i = 0; i < quads.size(); ++i) EXPECT_EQ(quads[i].area, c.areas[i]);
    }
    // 80 / 7 needs 12 tiles; the last starts at 11 * 7 = 77 and is cut at 80.
    const Quads column = drawComponent("<ImageryComponent>" + WholeArea +
                                       R"(<Image imageset="art" image="tile"/>
        <HorzFormat type="LeftAligned"/><VertFormat type="Tiled"/></ImageryComponent>)");
    ASSERT_EQ(column.size(), 12u);
    EXPECT_EQ(column[1].area, Rect(1, 7, 31, 14));
    EXPECT_EQ(column[11].area, Rect(1, 77, 31, 80));
    // No number of tiles of width 0 fills a row, so the result has to be no quads at all.
    ImagesetManager::getSingleton().get("art").defineImage("empty", Rect(0, 0, 0, 7), Vector2());
    EXPECT_TRUE(drawComponent("<ImageryComponent>" + WholeArea +
                              R"(<Image imageset="art" image="empty"/><HorzFormat type="Tiled"/>
        </ImageryComponent>)")
                    .empty());
    // The animation of a button's press scales the area of each component around its centre.
    window->SetClickAniScale(0.5f);
    // Half of 200 x 80 is 100 x 40, which around the centre (100, 40) covers (50, 20) to (150,
    // 60).
    EXPECT_EQ(drawComponent("<FrameComponent>" + WholeArea +
                            R"(<Image imageset="art" image="fill"/></FrameComponent>)")
                  .at(0)
                  .area,
              Rect(50, 20, 150, 60));
}

// Layers are drawn by rising priority, and those of equal priority in the order of the file. Each
// section fills the area with one colour, so the colours of the quads tell what was drawn and
// when.
TEST_F(Looks, AStateIsDrawnLayerByLayer) {
    const auto fill = [](const char* name, const char* colour) {
        return section("<Colour colour=\"" + std::string(colour) + "\"/><FrameComponent>" +
                           WholeArea + R"(<Image imageset="art" image="fill"/></FrameComponent>)",
                       name);
    };
    read("Test/Other", fill("shared", "FFFFFFFF"));
    // The blue layer has no priority and comes out before those of priority 2, but only while
    // Marked is true. The sections that lead nowhere are passed over without stopping the rest.
    read("Test/Look", fill("red", "FFFF0000") + fill("blue", "FF0000FF") + R"(
        <PropertyDefinition name="Marked" initialValue="False" redrawOnWrite="true"/>
        <StateImagery name="Normal">
            <Layer priority="2"><Section section="red"/><Section section="none"/></Layer>
            <Layer><Section section="blue" controlProperty="Marked"/></Layer>
            <Layer priority="2"><Section look="Test/Other" section="shared">
                <Colour colour="80FF00FF"/></Section></Layer>
            <Layer priority="1"><Section look="Test/None" section="red"/></Layer>
        </StateImagery>)");
    window->setLookNFeel("Test/Look");
    const auto colours = [&] {
        std::vector<uint32_t> seen;
        for (const auto& quad : drawWindow()) seen.push_back(quad.topLeftARGB);
        return seen;
    };
    // Marked is still False, so blue is left out. The white of Test/Other is multiplied by the
    // 80FF00FF of the Section that refers to it.
    EXPECT_EQ(colours(), std::vector<uint32_t>({0xFFFF0000, 0x80FF00FF}));
    window->setProperty("Marked", "True");
    window->setAlpha(0.5f);
    // The window's alpha scales that of each quad: 255 * 0.5 is cut to 7F, and 80 becomes 40.
    EXPECT_EQ(colours(), std::vector<uint32_t>({0x7F0000FF, 0x7FFF0000, 0x40FF00FF}));
    EXPECT_EQ(log.countOf("There is no imagery section 'none'"), 1u);
    EXPECT_EQ(log.countOf("There is no imagery section 'red' in look 'Test/None'"), 1u);

    // A look that is read again takes effect at the next drawing.
    read("Test/Other", fill("shared", "FF00FFFF"));
    // The new 00FFFF times FF00FF leaves only blue, and the alpha is still 40.
    EXPECT_EQ(colours().back(), 0x400000FFu);
    looks().eraseWidgetLook("Test/Other");
    EXPECT_EQ(colours().size(), 2u);
}

// The colours from Corners are multiplied by those that the Section element takes from Tint:
// yellow FFFF00 times cyan 00FFFF leaves green. The look itself defines both properties, so it has
// to be set on the window before they can be read.
TEST_F(Looks, ColoursMayComeFromProperties) {
    read("Test/Look", R"(<PropertyDefinition name="Corners" initialValue="tl:FFFFFF00"/>
        <PropertyDefinition name="Tint" initialValue="tl:FF00FFFF"/>)" +
                          section(R"(<ColourRectProperty name="Corners"/><FrameComponent>)" +
                                  WholeArea + R"(<Image imageset="art" image="fill"/>
        </FrameComponent>)") +
                          R"(<StateImagery name="Normal"><Layer><Section section="main">
        <ColourProperty name="Tint"/></Section></Layer></StateImagery>)");
    window->setLookNFeel("Test/Look");
    EXPECT_EQ(drawWindow().at(0).topLeftARGB, 0xFF00FF00u);
}

TEST_F(Looks, ATextIsTheLooksOrTheWindows) {
    window->setProperty("Text", "two words");
    // The window's "two words" gives 8 quads, as the space draws none, and is used where the look
    // names no text. A property wins over the string or font beside it: the TextProperty draws the
    // value of Alpha, "1", and the FontProperty asks for a font named by that value, which does
    // not exist. Without a font nothing is drawn.
    const struct {
        const char* source;
        size_t characters;
    } cases[] = {
        {"", 8},
        {R"(<Text font="small"/>)", 8},
        {R"(<Text string="[colour='FFFF0000']abc"/>)", 3},
        {R"(<Text string="abc"/><TextProperty name="Alpha"/>)", 1},
        {R"(<Text string="abc" font="missing"/>)", 0},
        {R"(<Text string="abc"/><FontProperty name="Alpha"/>)", 0},
    };
    makeFont("small", 6);
    for (const auto& c : cases)
        EXPECT_EQ(
            drawComponent("<TextComponent>" + WholeArea + c.source + "</TextComponent>").size(),
            c.characters)
            << c.source;
    drawComponent("<TextComponent>" + WholeArea + "</TextComponent>");
    // The look is not set again: the next drawing has to pick up the new text by itself.
    window->setText("other");
    EXPECT_EQ(drawWindow().size(), 5u);
}

// Tops are compared with that of the top-aligned letter, because a glyph need not start at the top
// of its line. Centring uses half of the free room and bottom alignment all of it.
TEST_F(Looks, ATextStandsInItsAreaWithItsBorder) {
    const auto top = [&](const char* vertical) {
        return drawComponent(
                   "<TextComponent>" + WholeArea +
                   R"(<Text string="I"/><HorzFormat type="RightAligned"/><VertFormat type=")" +
                   vertical + "\"/></TextComponent>")
            .at(0)
            .area;
    };
    const Rect first = top("TopAligned");
    const float room = 80 - fonts().get("latin").getFontHeight();
    EXPECT_NEAR(top("CentreAligned").d_top - first.d_top, room / 2, 1);
    EXPECT_NEAR(top("BottomAligned").d_top - first.d_top, room, 1);
    EXPECT_GT(first.d_left, 180);

    // Border turns the border on, while Own makes both the border and the text take default
    // colours in place of those in the look.
    read("Test/Look", R"(<PropertyDefinition name="Border" initialValue="False"/>
        <PropertyDefinition name="Own" initialValue="False"/>
        <PropertyDefinition name="BorderColour" initialValue="FF112233"/>)" +
                          section("<TextComponent>" + WholeArea + R"(<Text string="I"/>
        <BorderEnableProperty name="Border"/><BorderColourProperty name="BorderColour"/>
        <DefaultBorderEnableProperty name="Own"/><DefaultColourEnableProperty name="Own"/>
        <Colour colour="FF00FF00"/><HorzFormat type="WordWrapCentreAligned"/></TextComponent>)") +
                          NormalState);
    window->setLookNFeel("Test/Look");
    EXPECT_EQ(drawWindow().size(), 1u);
    window->setProperty("Border", "True");
    // The border is 8 copies of the letter, drawn first, so quad 8 is the letter itself on top of
    // them.
    ASSERT_EQ(drawWindow().size(), 9u);
    EXPECT_EQ(drawWindow()[0].topLeftARGB, 0xFF112233u);
    EXPECT_EQ(drawWindow()[8].topLeftARGB, 0xFF00FF00u);
    window->setProperty("Own", "True");
    EXPECT_EQ(drawWindow()[0].topLeftARGB, 0xFF1B1305u);
    EXPECT_EQ(drawWindow()[8].topLeftARGB, 0xFFFFF5E2u);
}

// Once the buffers have grown, rendering 100 windows must not allocate at all. A change to the
// drawing of components or text that builds a temporary on the heap breaks this test.
TEST_F(Looks, AWarmWindowIsDrawnWithoutAskingForMemory) {
    read("Test/Look", section("<FrameComponent>" + WholeArea +
                              R"(<Image imageset="art" image="fill"/></FrameComponent>)" +
                              "<TextComponent>" + WholeArea + "</TextComponent><TextComponent>" +
                              WholeArea + R"(<TextProperty name="Text"/>
        <HorzFormat type="WordWrapLeftAligned"/></TextComponent>)") +
                          NormalState);
    std::vector<Window*> all(100);
    for (Window*& each : all) {
        each = windows().createWindow("DefaultWindow");
        each->setWindowRenderer("Plain");
        each->setLookNFeel("Test/Look");
        each->setText("two words");
    }
    // Only reset() and render() stand between the two counts, so making the windows is not
    // measured. The count can reach 0 only if reset() keeps the buffer's memory.
    const auto drawAll = [&all] {
        const size_t before = countAllocations();
        for (Window* each : all) {
            each->getGeometryBuffer().reset();
            each->getWindowRenderer()->render();
        }
        return countAllocations() - before;
    };
    drawAll();
    drawAll();
    EXPECT_EQ(drawAll(), 0u);

    window->setLookNFeel("Test/Look");
    window->setText("three");
    EXPECT_EQ(drawWindow().size(), 1u + 5 + 5);
}

TEST_F(Looks, AWindowGetsItsChildrenAndPropertiesAndGivesThemBack) {
    read("Test/Bar", R"(<Property name="Alpha" value="0.75"/><Property name="Text" value="bar"/>
        <Child type="DefaultWindow" nameSuffix="Label"/>)");
    // Test/Bar gives the child an alpha of 0.75, but the link's initial value of 0.5 is what
    // stays, so the link has to be applied after the child got its own look. The window has no
    // property NoSuch, which must not keep the rest from being applied.
    read("Test/Look",
         R"(<PropertyDefinition name="Marked" initialValue="no"/>
            <PropertyLinkDefinition name="Alpha2" widget="__auto_bar__" targetProperty="Alpha" initialValue="0.5"/>
            <Property name="Marked" value="yes"/><Property name="NoSuch" value="1"/>
            <Child type="DefaultWindow" nameSuffix="__auto_bar__" look="Test/Bar" renderer="Plain">)" +
             WholeArea +
             R"(<Property name="Text" value="title"/><HorzAlignment type="RightAligned"/>
            <VertAlignment type="BottomAligned"/></Child>
            <Child type="DefaultWindow" nameSuffix="Box" look="Test/Bar" renderer="Plain"/>)");
    window->setLookNFeel("Test/Look");
    Window* const bar = windows().getWindow("window__auto_bar__");
    EXPECT_EQ(bar->getParent(), window);
    EXPECT_EQ(bar->getHorizontalAlignment(), HorizontalAlignment::Right);
    EXPECT_EQ(bar->getVerticalAlignment(), VerticalAlignment::Bottom);
    EXPECT_EQ(bar->getAlpha(), 0.5f);
    EXPECT_EQ(window->getProperty("Marked"), "yes");
    window->performChildWindowLayout();
    EXPECT_EQ(bar->getPixelSize(), Size(200, 80));

    // Parts follow the new name of their owner. The link names only the suffix, so Alpha2 still
    // finds the child afterwards.
    window->rename("other");
    EXPECT_EQ(bar->getName(), "other__auto_bar__");
    window->setProperty("Alpha2", "0.25");
    EXPECT_EQ(bar->getAlpha(), 0.25f);

    // A value that the look sets counts as the window's default.
    const Property& marked = *window->findProperty("Marked");
    EXPECT_TRUE(window->isPropertyAtDefault(marked));
    // "no" is the definition's initial value, but the look has set "yes" over it, so writing "no"
    // departs from the default.
    window->setProperty("Marked", "no");
    EXPECT_FALSE(window->isPropertyAtDefault(marked));

    // A window that was added to a part is kept, even if its name ends like that of a child from
    // the part's look.
    Window* const content = windows().createWindow("DefaultWindow", "contentsLabel");
    windows().getWindow("otherBox")->addChildWindow(content);
    window->setLookNFeel("Test/Look");
    EXPECT_TRUE(windows().getWindow("otherBox")->isChild("otherBoxLabel"));
    EXPECT_TRUE(window->isChild(content));
    read("Test/Empty", "");
    window->setLookNFeel("Test/Empty");
    EXPECT_FALSE(windows().isWindowPresent("other__auto_bar__"));
    EXPECT_FALSE(window->isPropertyPresent("Marked") || window->isPropertyPresent("Alpha2"));
    EXPECT_THROW(looks().getWidgetLook("Test/Look").cleanUpWidget(*window),
                 InvalidRequestException);
}

// No layout is asked for here: because of layoutOnWrite, writing Wide lays the children out, and
// the child's width goes from 10 to 30.
TEST_F(Looks, APropertyMayLayTheChildrenOutAnew) {
    read("Test/Look", R"(<PropertyDefinition name="Wide" initialValue="10" layoutOnWrite="true"/>
        <Child type="DefaultWindow" nameSuffix="__auto_bar__"><Area>
            <Dim type="LeftEdge"><AbsoluteDim value="0"/></Dim>
            <Dim type="TopEdge"><AbsoluteDim value="0"/></Dim>
            <Dim type="Width"><PropertyDim name="Wide"/></Dim>
            <Dim type="Height"><AbsoluteDim value="5"/></Dim></Area></Child>)");
    window->setLookNFeel("Test/Look");
    window->setProperty("Wide", "30");
    EXPECT_EQ(windows().getWindow("window__auto_bar__")->getPixelSize(), Size(30, 5));
}

// A window keeps the properties and children of a replaced look until it gets the new look.
TEST_F(Looks, AReplacedLookLeavesLiveWindowsWhole) {
    const std::string child = R"(<Child type="DefaultWindow" nameSuffix=)";
    read("Test/Look",
         R"(<PropertyDefinition name="Old" initialValue="1"/>)" + child + R"("__auto_old__"/>)");
    window->setLookNFeel("Test/Look");
    read("Test/Look",
         R"(<PropertyDefinition name="New" initialValue="1"/>)" + child + R"("__auto_new__"/>)");
    // The manager already has the new look, but the window has neither New nor the child
    // __auto_new__. Writing Old and the layout work because the window still holds the old look.
    window->setProperty("Old", "2");
    EXPECT_EQ(window->getProperty("Old"), "2");
    window->performChildWindowLayout();

    // The replaced look is deleted once no window uses it.
    const std::weak_ptr<const WidgetLookFeel> former = window->getGivenLook()->weak_from_this();
    // A weak pointer watches the look without owning it; a shared one would itself keep the look
    // alive.
    EXPECT_FALSE(former.expired());
    // The name is unchanged, but the call must not be skipped for that: it moves the window to the
    // new look.
    window->setLookNFeel("Test/Look");
    EXPECT_TRUE(former.expired());
    EXPECT_FALSE(window->isPropertyPresent("Old") ||
                 windows().isWindowPresent("window__auto_old__"));
    EXPECT_TRUE(window->isPropertyPresent("New") &&
                windows().isWindowPresent("window__auto_new__"));
}

// A missing Other/Rest falls back on GameLook/Rest. Only the part up to the first slash is
// exchanged, so Other/Sub/Button finds GameLook/Sub/Button and not GameLook/Button.
TEST_F(Looks, TheGamesOwnLookStandsInForAMissingOne) {
    const WidgetLookFeel& button = read("GameLook/Button", "");
    const WidgetLookFeel& part = read("GameLook/Sub/Button", "");
    for (int i = 0; i < 3; ++i) EXPECT_EQ(&looks().getWidgetLook("Other/Button"), &button);
    EXPECT_EQ(log.countOf("type:Other/Buttonis not registered"), 1u);
    EXPECT_EQ(&looks().getWidgetLook("Other/Sub/Button"), &part);
    EXPECT_FALSE(looks().isWidgetLookAvailable("Other/Button"));
    for (const char* missing : {"Button", "GameLook/Missing", "Other/Missing", ""})
        EXPECT_THROW(looks().getWidgetLook(missing), UnknownObjectException) << missing;

    const WidgetLookFeel& own = read("Other/Button", "");
    EXPECT_EQ(&looks().getWidgetLook("Other/Button"), &own);
    looks().eraseWidgetLook("Other/Button");
    EXPECT_EQ(&looks().getWidgetLook("Other/Button"), &button);
}

// The look is read, written and compared as text without its spaces, then the written text is read
// and written once more. The elements stand in the order in which the writer puts them out, so an
// addition has to go in its right place.
TEST_F(Looks, AWrittenLookReadsBack) {
    const std::string area = R"(<Area><Dim type="LeftEdge">
        <FontDim widget="__auto_x__" font="f" string="s" padding="1" type="Baseline"/></Dim>
        <Dim type="TopEdge"><ImageDim imageset="art" image="tile" dimension="XOffset"/></Dim>
        <Dim type="RightEdge"><WidgetDim widget="__auto_x__" dimension="Width">
        <DimOperator op="Add"><PropertyDim name="P" type="Width"/></DimOperator></WidgetDim></Dim>
        <Dim type="Height"><UnifiedDim scale="0.5" type="Height"/></Dim></Area>)";
    // All attributes of an element have to stand in one line.
    const std::string look = R"(<WidgetLook name="Test/Look">
        <PropertyDefinition name="A" initialValue="1" redrawOnWrite="true"/>
        <PropertyLinkDefinition name="B" layoutOnWrite="true" widget="__auto_x__" targetProperty="C"/>
        <Property name="D" value="E"/><Property name="X" value="&lt;Y&gt;"/>
        <NamedArea name="area"><Area><AreaProperty name="F"/></Area></NamedArea>
        <Child type="T" nameSuffix="__auto_x__" look="L" renderer="R">)" +
                             area + R"(<VertAlignment type="CentreAligned"/>
            <HorzAlignment type="LeftAligned"/><Property name="G" value="H"/></Child>
        <ImagerySection name="main"><ColourRectProperty name="I"/><FrameComponent>)" +
                             area + R"(<Image imageset="art" image="fill" type="Background"/>
            <Image imageset="art" image="edge" type="LeftEdge"/><ColourRectProperty name="V"/>
            <VertFormat type="Tiled"/><HorzFormatProperty name="J"/></FrameComponent>
            <ImageryComponent>)" +
                             area + R"(<ImageProperty name="K"/>
            <Colours topLeft="00000001" topRight="00000002" bottomLeft="00000003" bottomRight="00000004"/>
            <VertFormatProperty name="W"/><HorzFormat type="LeftAligned"/></ImageryComponent>
            <ImageryComponent>)" +
                             area + R"(<Image imageset="art" image="tile"/>
            <VertFormat type="Stretched"/><HorzFormat type="Tiled"/></ImageryComponent>
            <TextComponent>)" +
                             area + R"(<Text font="M" string="L"/><TextProperty name="N"/>
            <FontProperty name="O"/><BorderEnableProperty name="P"/>
            <BorderColourProperty name="Q"/><DefaultBorderEnableProperty name="R"/>
            <DefaultColourEnableProperty name="S"/><ColourProperty name="T"/>
            <VertFormat type="TopAligned"/><HorzFormat type="WordWrapJustified"/></TextComponent>
        </ImagerySection>
        <StateImagery name="Normal" clipped="false"><Layer priority="-1">
            <Section look="Test/X" section="main" controlProperty="U">
            <Colours topLeft="80112233" topRight="80112233" bottomLeft="80112233" bottomRight="80112233"/>
            </Section></Layer></StateImagery></WidgetLook>)";
    read(look);
    const auto written = [] {
        std::ostringstream text;
        looks().writeWidgetLookToStream("Test/Look", text);
        return text.str();
    };
    const auto withoutSpaces = [](std::string text) {
        text.erase(std::remove_if(text.begin(), text.end(), [](char c) { return c <= ' '; }),
                   text.end());
        return text;
    };
    const std::string first = written();
    EXPECT_EQ(withoutSpaces(first),
              withoutSpaces(R"(<?xml version="1.0" encoding="UTF-8"?><Skin>)" + look + "</Skin>"));
    WriteDisk("written.xml", first);
    // Replaces Test/Look, so the next written() shows what came from the file and not the look
    // read at the start.
    looks().parseLookNFeelSpecification("written.xml");
    EXPECT_EQ(written(), first);

    read("Other/Look", "");
    std::ostringstream series;
    looks().writeWidgetLookSeriesToStream("Test/", series);
    EXPECT_NE(series.str().find("Test/Look"), std::string::npos);
    EXPECT_LT(series.str().find("<Skin"), series.str().find("<WidgetLook"));
    EXPECT_EQ(series.str().find("Other/Look"), std::string::npos);
}

// Misplaced and unknown elements are passed over and reading goes on, so Test/Good still gets its
// property A. Values that cannot be used throw instead.
TEST_F(Looks, WhatIsWrongInAFileIsLeftOut) {
    // An element that is unknown, or stands outside the element it belongs to, is only logged.
    read(R"(<Text string="x"/><Area/><Child/><Layer/><Colour colour="FF000000"/><Ghost/>
        <WidgetLook name="Test/Outer"><WidgetLook name="Test/Inner"/></WidgetLook>
        <NamedArea name="x"><Area><Area/></Area></NamedArea>
        <WidgetLook name="Test/Good"><VertAlignment type="TopAligned"/><Section section="x"/>
        <FrameComponent/><Property name="A" value="B"/></WidgetLook>)");
    EXPECT_EQ(
        looks().getWidgetLook("Test/Good").findPropertyInitialiser("A")->getInitialiserValue(),
        "B");
    EXPECT_EQ(log.countOf("stands outside the element"), 11u);
    EXPECT_EQ(log.countOf("The unknown XML element 'Ghost'"), 1u);

    // The look before the faulty one stays registered, while the faulty one is not registered at
    // all, so a half-read look cannot be found by its name.
    for (const char* bad :
         {R"(<NamedArea name="a"><Area><Dim><AbsoluteDim/></Dim></Area></NamedArea>)",
          R"(<PropertyDefinition name="a" redrawOnWrite="maybe"/>)"}) {
        EXPECT_THROW(read(R"(<WidgetLook name="Test/First"/><WidgetLook name="Test/Bad">)" +
                          std::string(bad) + "</WidgetLook>"),
                     InvalidRequestException);
        EXPECT_TRUE(looks().isWidgetLookAvailable("Test/First"));
        EXPECT_FALSE(looks().isWidgetLookAvailable("Test/Bad"));
    }
    EXPECT_THROW(looks().parseLookNFeelSpecification(""), InvalidRequestException);
    EXPECT_THROW(looks().parseLookNFeelSpecification("missing.xml"), FileIOException);
}

// The children fail for an unknown look, an unknown renderer and a look that contains itself,
// which would otherwise nest without end. Any window made on the way has to be destroyed again,
// which the count shows.
TEST_F(Looks, AChildThatCannotBeMadeLeavesNoWindowBehind) {
    for (const char* child : {R"(renderer="Plain" look="Nowhere")", R"(renderer="Nowhere")",
                              R"(renderer="Plain" look="Faulty")"}) {
        read("Faulty", std::string(R"(<Child type="DefaultWindow" nameSuffix="__auto_part__" )") +
                           child + "/>");
        const size_t before = windows().getIterator().size();
        EXPECT_THROW(window->setLookNFeel("Faulty"), Exception) << child;
        EXPECT_EQ(windows().getIterator().size(), before) << child;
    }
}

// A link without a widget points to the window itself, and without a targetProperty to its own
// name, so the first case is a circle of one. Circles are refused while the file is read, before a
// window could follow them.
TEST_F(Looks, APropertyIsNotLinkedToItself) {
    for (const char* links : {R"(<PropertyLinkDefinition name="A"/>)",
                              R"(<PropertyLinkDefinition name="A" targetProperty="A"/>)",
                              R"(<PropertyLinkDefinition name="A" targetProperty="B"/>
                                 <PropertyLinkDefinition name="B" targetProperty="A"/>)"})
        EXPECT_THROW(read("circle", links), InvalidRequestException) << links;
    // A chain is allowed as long as it ends: Caption leads to Inner and Inner to Text. Title leads
    // to Text as well, and its initial value, the last in the file, stays.
    read("straight",
         R"(<PropertyLinkDefinition name="Inner" targetProperty="Text" initialValue="x"/>
            <PropertyLinkDefinition name="Caption" targetProperty="Inner" initialValue="y"/>
            <PropertyLinkDefinition name="Title" targetProperty="Text" initialValue="z"/>)");
    window->setLookNFeel("straight");
    EXPECT_EQ(window->getText(), "z");
    window->setProperty("Caption", "a");
    EXPECT_EQ(window->getProperty("Title"), "a");
}

// Each alignment is drawn once with the format in the component and once with properties that hold
// the same words; both must give the same area.
TEST_F(Looks, APropertyMayTellTheFormatting) {
    const std::pair<const char*, const char*> components[] = {
        {"FrameComponent", R"(<Image imageset="art" image="tile"/>)"},
        {"ImageryComponent", R"(<Image imageset="art" image="tile"/>)"},
        {"TextComponent", R"(<Text string="I"/>)"}};
    for (const auto& [component, content] : components) {
        const std::string start = std::string("<") + component + ">" + WholeArea + content;
        const std::string end = std::string("</") + component + ">";
        Rect former;
        for (const std::string type : {"LeftAligned", "CentreAligned", "RightAligned"}) {
            const std::string vertical = type == "LeftAligned"    ? "TopAligned"
                                         : type == "RightAligned" ? "BottomAligned"
                                                                  : type;
            const Rect fixed = drawComponent(start + "<HorzFormat type=\"" + type +
                                             "\"/><VertFormat type=\"" + vertical + "\"/>" + end)
                                   .at(0)
                                   .area;
            // Shows that the alignment really moves the content; otherwise equal areas below would
            // prove little. The tops may be equal.
            EXPECT_GT(fixed.d_left, former.d_left) << component << type;
            EXPECT_GE(fixed.d_top, former.d_top) << component << type;
            former = fixed;
            read("Test/Look",
                 R"(<PropertyDefinition name="Across" initialValue=")" + type +
                     R"("/><PropertyDefinition name="Down" initialValue=")" + vertical + "\"/>" +
                     section(
                         start +
                         R"(<HorzFormatProperty name="Across"/><VertFormatProperty name="Down"/>)" +
                         end) +
                     NormalState);
            window->setLookNFeel("Test/Look");
            EXPECT_EQ(drawWindow().at(0).area, fixed) << component << type;
        }
    }
}

// The tinted drawing comes first on purpose: a tint kept with the text would show in the second
// drawing, which has to be white again.
TEST_F(Looks, ATextIsTintedOnlyWhileItsWindowIs) {
    drawComponent("<TextComponent>" + WholeArea + R"(<Text string="I"/></TextComponent>)");
    const ColourRect tint(0xFF00FF00);
    EXPECT_EQ(drawWindow(&tint).at(0).topLeftARGB, 0xFF00FF00u);
    EXPECT_EQ(drawWindow().at(0).topLeftARGB, 0xFFFFFFFFu);
}

}  // namespace
}  // namespace GUI
