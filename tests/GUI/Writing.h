/*
 * Gives tests of text a fixture in which positions can be worked out by hand: ten characters in a
 * row take 100 pixels. The constructor of Writing defines the images before it adds the font,
 * because addFont looks up the character image in that imageset. The static helpers then feed
 * characters and keys to the system as a user would.
 */
#pragma once
// The user interface with a font whose characters are all 10 pixels wide and 20 high. The character
// "*" has an image of its own; the other characters share one.
#include "GUI/include/FontManager.h"
#include "GUI/include/ImagesetManager.h"
#include "tests/GUI/UserInterface.h"

namespace GUI {

class SquaredPaper : public Font {
public:
    static constexpr float Width = 10, Height = 20;

    SquaredPaper(const String& name, const Image& character)
        : Font(name, "SquaredPaper", "", "", false, Size()), d_character(character) {
        d_ascender = d_height = Height;
        d_maxCodepoint = 0xFFFF;
    }
    // There is nothing to recompute, as the constructor has set the metrics.
    void updateFont() override {}

private:
    // The star is looked up in the imageset of the character image, so both must be defined there.
    FontGlyph* makeGlyph(utf32 unit) override {
        FontGlyph& glyph = d_glyphs[unit];
        glyph = {unit == '*' ? &d_character.getImageset()->getImage("star") : &d_character, Width};
        return &glyph;
    }
    void writeXMLToStream_impl(XMLSerializer&) const override {}

    // Only a reference is held, so the imageset has to outlive the font.
    const Image& d_character;
};

class Writing : public UserInterface {
protected:
    Writing() {
        Imageset& images =
            ImagesetManager::getSingleton().create("paper", renderer.createTexture(Size(64, 64)));
        // The offset of -20 equals the ascender, so the image stands on the baseline.
        images.defineImage("character", Rect(0, 0, SquaredPaper::Width, SquaredPaper::Height),
                           Vector2(0, -SquaredPaper::Height));
        // It lies elsewhere in the texture, so a drawn star can be told from the other characters.
        images.defineImage("star", Rect(50, 0, 50 + SquaredPaper::Width, SquaredPaper::Height),
                           Vector2(0, -SquaredPaper::Height));
        images.defineImage("picture", Rect(0, 0, 30, 40), {});
        addFont("paper");
    }

    // A name that is already in use throws.
    static Font& addFont(const String& name) {
        const Image& character = ImagesetManager::getSingleton().get("paper").getImage("character");
        return FontManager::getSingleton().doExistingObjectAction(
            name, std::make_unique<SquaredPaper>(name, character), ExistsActionThrow);
    }
    static const Image& picture() {
        return ImagesetManager::getSingleton().get("paper").getImage("picture");
    }

    // Each byte is taken as one character, so the text has to be ASCII.
    static void type(const char* characters) {
        for (; *characters; ++characters) system().injectChar(static_cast<utf32>(*characters));
    }
    // Returns what the press gave; the release follows in any case, so that no key stays down.
    static bool key(Key::Scan scan) {
        const bool handled = system().injectKeyDown(scan);
        system().injectKeyUp(scan);
        return handled;
    }
};

}  // namespace GUI
