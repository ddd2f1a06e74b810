/*
 * Builds small looks from strings, puts one widget with such a look on the sheet, and turns the
 * rendered frame back into text that a test can compare. A test joins the results of area(),
 * states() and scrollbars() and hands them to show(), which registers the look and creates the
 * widget. drawn() then renders a frame and names the image behind each recorded quad. This works
 * because states() gives its images separate strips of one shared texture, which the constructor
 * creates. Input and areas are converted so that tests count from the corner of the widget.
 */
#pragma once
// Widgets with renderers and small looks. Each state of a look draws an image of the same name.
#include <sstream>

#include "GUI/include/skin/WidgetLookManager.h"
#include "GUI/include/WindowRendererModule.h"
#include "GUI/src/skin/Skin_xmlHandler.h"
#include "tests/GUI/Writing.h"

namespace GUI {

class Skins : public Writing {
protected:
    // The factories have to be registered before show() can ask for a window renderer by its name.
    // The texture has room for 4096 / 8 = 512 images of states.
    Skins() {
        getWindowRendererModule().registerAllFactories();
        ImagesetManager::getSingleton().create("states", renderer.createTexture(Size(8, 4096)));
    }

    // --- Parts of looks. The numbers are the margins between the area and the edges of the window.
    static std::string inset(float left, float top, float right, float bottom) {
        std::ostringstream area;
        // Left and top are fixed distances. Right and bottom are offsets from the far edges, so
        // the area grows with its window: a right margin of 14 ends at 86 of 100 pixels, and at
        // 166 of 180.
        area << "<Area><Dim type='LeftEdge'><AbsoluteDim value='" << left
             << "'/></Dim><Dim type='TopEdge'><AbsoluteDim value='" << top
             << "'/></Dim><Dim type='RightEdge'><UnifiedDim scale='1' type='RightEdge' offset='"
             << -right << "'/></Dim><Dim type='BottomEdge'><UnifiedDim scale='1' "
             << "type='BottomEdge' offset='" << -bottom << "'/></Dim></Area>";
        return area.str();
    }
    static std::string area(const std::string& name, float left, float top, float right,
                            float bottom) {
        return "<NamedArea name='" + name + "'>" + inset(left, top, right, bottom) + "</NamedArea>";
    }
    static std::string area(const std::string& name, float margin = 0) {
        return area(name, margin, margin, margin, margin);
    }
    // The names are separated by spaces. For each one, the look gets a section that stretches the
    // image over the whole target, and a state that draws this section.
    static std::string states(const std::string& names) {
        std::istringstream all(names);
        std::string look;
        for (std::string name; all >> name;) {
            look += "<ImagerySection name='" + name + "'><ImageryComponent>" + inset(0, 0, 0, 0) +
                    "<Image imageset='states' image='" + name +
                    "'/><VertFormat type='Stretched'/><HorzFormat type='Stretched'/>"
                    "</ImageryComponent></ImagerySection><StateImagery name='" +
                    name + "'><Layer><Section section='" + name + "'/></Layer></StateImagery>";
            // The look refers to the image by its name, so the image is defined along with it.
            stateImage(name);
        }
        return look;
    }
    static const Image& stateImage(const std::string& name) {
        Imageset& images = ImagesetManager::getSingleton().get("states");
        // The next free strip lies below the images that exist: the third one covers 16 to 24. A
        // name that is known already keeps its strip, so tests may use it in several looks.
        const float top = images.getIterator().size() * 8.f;
        if (!images.isImageDefined(name)) images.defineImage(name, Rect(0, top, 8, top + 8), {});
        return images.getImage(name);
    }

    static void addLook(const std::string& name, std::string look) {
        look = "<Skin><WidgetLook name='" + name + "'>" + look + "</WidgetLook></Skin>";
        // The parts are written with single quotes to spare the escapes. The replacement covers
        // the whole text, so no part may contain an apostrophe as such.
        std::replace(look.begin(), look.end(), '\'', '"');
        Skin_xmlHandler handler(WidgetLookManager::getSingleton());
        system().getXMLParser().parseXMLContent(handler, look);
    }
    // The part of a look that gives its widget two scroll bars.
    static std::string scrollbars() {
        // The two bars name this look, so it is registered here, before a widget can create them
        // from the returned text.
        addLook("Test/Scrollbar",
                area("ThumbTrackArea") +
                    "<Child type='GUI/Thumb' nameSuffix='__auto_thumb__'/>"
                    "<Child type='GUI/PushButton' nameSuffix='__auto_incbtn__'/>"
                    "<Child type='GUI/PushButton' nameSuffix='__auto_decbtn__'/>");
        std::string look;
        for (const char* suffix : {"__auto_vscrollbar__", "__auto_hscrollbar__"})
            look += std::string(
                        "<Child type='GUI/Scrollbar' renderer='Skin/Scrollbar' "
                        "look='Test/Scrollbar' nameSuffix='") +
                    suffix + "'/>";
        return look;
    }
    // --- The widget, of 100 x 40 pixels. Touches and drawn areas are relative to its corner.
    static constexpr float Left = 300, Top = 200;

    // The result is cast without a check, so Widget has to fit the type that is named in the first
    // argument.
    template <class Widget = Window>
    Widget* show(const String& type, const String& windowRenderer, const std::string& look) {
        addLook("Test/Look", look);
        // The fixed name is the start of the names of the children, such as
        // "widget__auto_vscrollbar__".
        Window* const widget = windows().createWindow(type, "widget");
        widget->setWindowRenderer(windowRenderer);
        widget->setLookNFeel("Test/Look");
        // The limits are opened, so that tests can shrink the widget to nothing or make it larger.
        widget->setMinSize({});
        widget->setMaxSize({{1, 0}, {1, 0}});
        widget->setArea({{0, Left}, {0, Top}}, {{0, 100}, {0, 40}});
        sheet->addChildWindow(widget);
        return static_cast<Widget*>(widget);
    }

    // A rectangle that starts at 310, 205 on the screen starts at 10, 5 in the widget.
    static Rect toWidget(Rect area) { return area.offset({-Left, -Top}); }
    static Rect areaOf(const Window& window) { return toWidget(window.getUnclippedOuterRect()); }

    static bool press(float x, float y, MouseButton button = LeftButton) {
        // The functions of the base class have the same names and take places on the screen.
        // Without the qualification, this one would call itself.
        return Writing::press(Left + x, Top + y, button);
    }
    static bool release(float x, float y, MouseButton button = LeftButton) {
        return Writing::release(Left + x, Top + y, button);
    }
    static void tap(float x, float y, MouseButton button = LeftButton) {
        Writing::tap(Left + x, Top + y, button);
    }
    static void slide(float x, float y) { Writing::slide(Left + x, Top + y); }

    // --- The images that a frame draws, from back to front, such as "Enabled Pushed(1 1 99 39)".
    // An image that does not fill the widget is followed by its area.
    std::string drawn() {
        system().renderGUI();
        std::ostringstream all;
        for (const RecordingRenderer::Quad& quad : renderer.getQuads()) {
            const Rect a = toWidget(quad.area);
            all << (all.tellp() > 0 ? " " : "") << nameOf(quad);
            // The comparison is with the first size of the widget. Once a test has resized it, an
            // image that fills it is followed by its area too.
            if (a != Rect(0, 0, 100, 40))
                all << "(" << a.d_left << " " << a.d_top << " " << a.d_right << " " << a.d_bottom
                    << ")";
        }
        return all.str();
    }

    // The name of the image that the quad shows; "?" for an unknown one. If several images share
    // this part of the texture, the narrowest counts.
    static std::string nameOf(const RecordingRenderer::Quad& quad) {
        const Size& texture = quad.texture->getSize();
        // The texels are fractions of the texture. The middle is used because it still lies inside
        // the image when the quad shows a clipped part of it.
        const Vector2 middle((quad.texels.d_left + quad.texels.d_right) / 2 * texture.d_width,
                             (quad.texels.d_top + quad.texels.d_bottom) / 2 * texture.d_height);
        const Image* found = nullptr;
        for (const char* name : {"states", "paper", "component"}) {
            const Imageset* const images = ImagesetManager::getSingleton().find(name);
            // Not every test has all of these sets, and an equal place in another texture means
            // nothing.
            if (!images || images->getTexture() != quad.texture) continue;
            for (const auto& [imageName, image] : images->getIterator())
                if (image.getSourceTextureArea().isPointInRect(middle) &&
                    (!found || image.getWidth() < found->getWidth()))
                    found = &image;
        }
        return found ? found->getName().c_str() : "?";
    }
};

}  // namespace GUI
