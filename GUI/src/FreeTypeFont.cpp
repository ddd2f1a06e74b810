/*
 * Turns characters of a font file into images on demand. updateFont opens the file as a Face, sets
 * the size and drops all former glyphs. When a character is first needed, makeGlyph has FreeType
 * rasterise it, packs the pixels into the last Atlas and records image and advance. The pixels
 * wait in memory until uploadGlyphs, so drawing has to call that after its glyphs are made. Glyphs
 * point to images that the atlases own, so the two are cleared together.
 */
#include "GUI/include/FreeTypeFont.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_TRUETYPE_TABLES_H
#include FT_TRUETYPE_TAGS_H

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "GUI/include/Exceptions.h"
#include "GUI/include/Logger.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/include/Renderer.h"
#include "GUI/include/System.h"
#include "GUI/include/Texture.h"
#include "GUI/include/XMLSerializer.h"
#include "platform/Flaws.h"
#include "util/CFileUtil.h"

namespace GUI {

namespace {

constexpr float Units = 64;  // FreeType counts in 64ths of a pixel or of a point

MemberProperty<&FreeTypeFont::getPointSize, &FreeTypeFont::setPointSize> pointSize("PointSize");
MemberProperty<&FreeTypeFont::isAntiAliased, &FreeTypeFont::setAntiAliased> antialiased(
    "Antialiased");

// Returns FreeType's own text for the error. With these macros, FreeType's header of errors becomes
// the cases of a switch.
const char* errorText(FT_Error error) {
#undef FTERRORS_H_
// The header's guard is undefined first, because FreeType has already included the header and a
// second inclusion would otherwise yield nothing.
#define FT_ERROR_START_LIST switch (error) {
#define FT_ERRORDEF(name, value, text) \
    case value:                        \
        return text;
#define FT_ERROR_END_LIST }
#include FT_ERRORS_H
    // Reached for a code that is not in FreeType's list.
    return "unknown error";
}

// All fonts share one FreeType library, which is closed with the last font.
std::shared_ptr<FT_LibraryRec_> openLibrary() {
    // A weak pointer does not keep the library open by itself. When the last Face is gone, lock()
    // returns null and the next font opens the library anew.
    static std::weak_ptr<FT_LibraryRec_> shared;
    if (std::shared_ptr<FT_LibraryRec_> library = shared.lock()) return library;
    FT_Library library = nullptr;
    if (const FT_Error error = FT_Init_FreeType(&library))
        throw GenericException(String("FreeTypeFont: FreeType does not start: ") +
                               errorText(error));
    std::shared_ptr<FT_LibraryRec_> owner(library, FT_Done_FreeType);
    shared = owner;
    return owner;
}

unsigned long readFile(FT_Stream stream, unsigned long offset, unsigned char* buffer,
                       unsigned long count) {
    std::FILE* const file = static_cast<std::FILE*>(stream->descriptor.pointer);
    // FreeType passes absolute offsets, so each read starts with a seek and does not depend on
    // where the last one ended.
    const bool failed = std::fseek(file, static_cast<long>(offset), SEEK_SET) != 0;
    if (count == 0) return failed;  // FreeType only wants to know whether the seek has failed
    // Fewer bytes than requested tell FreeType that the read has failed.
    return failed ? 0 : std::fread(buffer, 1, count, file);
}

// Returns a white pixel. Its alpha is the share of the pixel that the character covers.
uint32_t greyPixel(const uint8_t* row, uint32_t x) {
    const uint8_t channels[] = {0xFF, 0xFF, 0xFF, row[x]};
    uint32_t pixel;
    // Copying bytes keeps the order red, green, blue, alpha in memory on any processor. A coverage
    // of 0x80 gives the bytes FF FF FF 80.
    std::memcpy(&pixel, channels, sizeof pixel);
    return pixel;
}

uint32_t monoPixel(const uint8_t* row, uint32_t x) {
    // Eight pixels share a byte, the leftmost in the highest bit. For x = 10 this is byte 1 with
    // the mask 0x20.
    const uint8_t bit = 0x80 >> (x % 8);
    return row[x / 8] & bit ? 0xFFFFFFFF : 0;
}

struct CloseFile {
    void operator()(std::FILE* file) const { std::fclose(file); }
};

}  // namespace

// An open font file. FreeType reads from it whenever it needs a character.
class FreeTypeFont::Face {
public:
    explicit Face(const String& fileName);
    ~Face() { FT_Done_Face(d_face); }
    // FreeType keeps the address of d_stream, so a Face has to stay where it was built. Its owner
    // moves only the pointer to it.
    Face(const Face&) = delete;
    Face& operator=(const Face&) = delete;

    bool hasCharmap() const { return d_face->charmap; }
    bool setSize(float points, const Vector2& scaling, const Vector2& dpi);

    struct Line {
        float ascender, descender, height;
    };
    Line measureLine() const;

    // Whether the character gets a glyph. A character that the font lacks gets the font's
    // substitute glyph, unless its code point is below that of the space or of the font's first
    // character.
    bool covers(utf32 codepoint) const {
        FT_UInt glyph;
        return codepoint >= FT_Get_First_Char(d_face, &glyph) &&
               (codepoint >= ' ' || FT_Get_Char_Index(d_face, codepoint) != 0);
    }
    int countCovered(utf32 last) const {
        int count = 0;
        // The last code point is included, so 256 means 257 characters are tested.
        for (int codepoint = 0; codepoint <= last; ++codepoint) count += covers(codepoint);
        return count;
    }
    bool load(utf32 codepoint, FT_Int32 flags) {
        return FT_Load_Char(d_face, codepoint, flags | FT_LOAD_FORCE_AUTOHINT) == 0;
    }
    // FreeType has one slot for each face, and the next load overwrites it. Whatever is needed
    // from a glyph has to be read before another character is loaded.
    const FT_GlyphSlotRec& glyph() const { return *d_face->glyph; }
    float advance() const { return glyph().metrics.horiAdvance / Units; }

private:
    bool setNearestFixedSize(float points, float verticalDpi);
    bool hasTable(FT_ULong tag) {
        // With no buffer and a size of 0, FreeType only reports the table's length and copies
        // nothing.
        FT_ULong size = 0;
        return FT_Load_Sfnt_Table(d_face, tag, 0, nullptr, &size) == 0;
    }

    // The destructor's body closes the face first. The members follow in reverse order, so stream,
    // file and library are all still there when FreeType lets go of the face.
    std::shared_ptr<FT_LibraryRec_> d_library = openLibrary();
    std::unique_ptr<std::FILE, CloseFile> d_file;
    FT_StreamRec d_stream{};
    FT_Face d_face = nullptr;
};

FreeTypeFont::Face::Face(const String& fileName) {
    const std::string path =
        CFileUtil::MakePath(CFileUtil::GetRootDir().c_str(), (String("fonts/") + fileName).c_str());
    // A name that contains ".." is not opened and ends in the same exception as a missing file.
    if (fileName.find("..") == String::npos) d_file.reset(std::fopen(path.c_str(), "rb"));
    if (!d_file || std::fseek(d_file.get(), 0, SEEK_END) != 0)
        throw InvalidRequestException("DefaultResourceProvider::load - " + fileName +
                                      " does not exist");

    // After the seek to the end, the position is the file's size. There is no need to go back,
    // since readFile seeks by itself.
    d_stream.size = static_cast<unsigned long>(std::ftell(d_file.get()));
    d_stream.descriptor.pointer = d_file.get();
    // The stream gets no close function, so closing the file remains the task of d_file.
    d_stream.read = readFile;
    FT_Open_Args arguments{};
    arguments.flags = FT_OPEN_STREAM;
    arguments.stream = &d_stream;
    // Opens the first face in the file. If this throws, the destructor does not run, but the
    // members still release the file and the library.
    if (const FT_Error error = FT_Open_Face(d_library.get(), &arguments, 0, &d_face))
        throw GenericException("FreeTypeFont::updateFont: Failed to create face from font file '" +
                               fileName + "' error was: " + errorText(error));
    // FreeType opens some damaged font files that have lost their glyphs. It then draws blanks for
    // the characters.
    if (FT_IS_SFNT(d_face) && FT_IS_SCALABLE(d_face) && !hasTable(TTAG_glyf) && !hasTable(TTAG_CFF))
        platform::reportFlaw(("the font " + fileName + " is damaged").c_str());
}

bool FreeTypeFont::Face::setSize(float points, const Vector2& scaling, const Vector2& dpi) {
    const auto size = [points](float factor) {
        return toWhole<FT_F26Dot6>(points * Units * factor);
    };
    // Twelve points at a factor of 1.5 are 12 * 64 * 1.5 = 1152 units. A font that consists of
    // fixed bitmaps may refuse the exact size, and then the nearest one it has is tried.
    return FT_Set_Char_Size(d_face, size(scaling.d_x), size(scaling.d_y), toWhole<FT_UInt>(dpi.d_x),
                            toWhole<FT_UInt>(dpi.d_y)) == 0 ||
           setNearestFixedSize(points, dpi.d_y);
}

bool FreeTypeFont::Face::setNearestFixedSize(float points, float verticalDpi) {
    const float wanted = points * 72 / std::floor(verticalDpi);
    float best = 0, difference = 99999;
    for (FT_Int i = 0; i < d_face->num_fixed_sizes; ++i) {
        const float size = d_face->available_sizes[i].size / Units;
        // Of two sizes that are equally near, the first one stays.
        if (std::abs(size - wanted) >= difference) continue;
        difference = std::abs(size - wanted);
        best = size;
    }
    // `best` is still 0 if the font has no fixed sizes. FreeType takes a width of 0 as equal to
    // the height and a resolution of 0 as 72 dpi, at which a point is a pixel.
    return best > 0 && FT_Set_Char_Size(d_face, 0, toWhole<FT_F26Dot6>(best * Units), 0, 0) == 0;
}

FreeTypeFont::Face::Line FreeTypeFont::Face::measureLine() const {
    const FT_Size_Metrics& size = d_face->size->metrics;
    if (!FT_IS_SCALABLE(d_face))
        return {size.ascender / Units, size.descender / Units, size.height / Units};
    // FreeType rounds the ready-made metrics of scalable fonts to whole pixels, so these are
    // computed from design units. y_scale has 16 fractional bits and leads to 64ths: 1536 units at
    // a y_scale of 32768 are 768 / 64 = 12 pixels.
    const float scale = size.y_scale / Units / 65536;
    return {d_face->ascender * scale, d_face->descender * scale, d_face->height * scale};
}

// A texture that is filled with glyphs row by row, two pixels apart. The new glyphs of a text are
// uploaded together, before the text appears on the screen. A font's first texture is smaller than
// the next ones, because many fonts draw only a few different characters.
class FreeTypeFont::Atlas {
public:
    static constexpr uint32_t Side = 512;
    static constexpr uint32_t FirstHeight = 128;

    Atlas(const String& name, Texture& texture, uint32_t height)
        : d_height(height), d_images(name, texture), d_pixels(Side * height) {
        // Gives the texture its full size with transparent pixels, because upload later replaces
        // only parts of it.
        texture.loadFromMemory(d_pixels.data(), d_pixels.size() * sizeof(uint32_t),
                               Size(Side, d_height), Texture::Rgba);
    }

    static bool canHold(const FT_Bitmap& bitmap) {
        const bool known =
            bitmap.pixel_mode == FT_PIXEL_MODE_GRAY || bitmap.pixel_mode == FT_PIXEL_MODE_MONO;
        // Measured against the full side, so the limit is 508 pixels each way. A glyph may pass
        // here and still be too high for the smaller first texture, in which case reserve refuses
        // it.
        return known && bitmap.width + 2 * Gap <= Side && bitmap.rows + 2 * Gap <= Side;
    }
    bool reserve(const FT_Bitmap& bitmap);  // false if there is no room for it
    const Image& add(utf32 codepoint, const FT_GlyphSlotRec& glyph);
    const Image& addEmpty(utf32 codepoint) { return define(codepoint, Rect(), Vector2()); }
    void upload();
    bool isDrawn() const {
        return System::getSingleton().getRenderer().isTextureRender(d_images.getTexture());
    }
    // Called when the next texture begins. Uploads the last glyphs and frees d_pixels.
    void close();

private:
    static constexpr uint32_t Gap = 2;

    const Image& define(utf32 codepoint, const Rect& area, const Vector2& offset) {
        // The image is named after the character itself.
        const String name(TextRef(&codepoint, 1));
        d_images.defineImage(name, area, offset);
        return d_images.getImage(name);
    }

    const uint32_t d_height;
    Imageset d_images;
    std::vector<uint32_t> d_pixels;
    // Place of the next glyph. Starting at Gap keeps a margin along the edges too.
    uint32_t d_x = Gap;
    uint32_t d_y = Gap;
    // Where the next row begins, with the gap below the highest glyph of this row included.
    uint32_t d_rowBottom = Gap;
    // The area that is not uploaded yet. A width of 0 means there is nothing to upload.
    Rect d_changed;
};

bool FreeTypeFont::Atlas::reserve(const FT_Bitmap& bitmap) {
    // At d_x = 500, a glyph 20 wide would need 522 pixels, so it starts a new row. Only the
    // position moves here; the space is taken by add, which has to follow with the same bitmap.
    if (d_x + bitmap.width + Gap > Side) {
        d_x = Gap;
        d_y = d_rowBottom;
    }
    return d_y + bitmap.rows + Gap <= d_height;
}

const Image& FreeTypeFont::Atlas::add(utf32 codepoint, const FT_GlyphSlotRec& glyph) {
    const FT_Bitmap& bitmap = glyph.bitmap;
    // Needs the pixels in memory, so nothing can be added after close.
    uint32_t* row = &d_pixels[d_y * Side + d_x];
    const uint8_t* source = bitmap.buffer;
    const bool grey = bitmap.pixel_mode == FT_PIXEL_MODE_GRAY;
    // The two row steps differ: the texture's rows are Side pixels long, while those of the bitmap
    // are `pitch` bytes long, which may include padding.
    for (uint32_t y = 0; y < bitmap.rows; ++y, row += Side, source += bitmap.pitch)
        for (uint32_t x = 0; x < bitmap.width; ++x)
            row[x] = grey ? greyPixel(source, x) : monoPixel(source, x);

    const Rect area(Vector2(d_x, d_y), Size(bitmap.width, bitmap.rows));
    // A glyph without pixels, such as a space, leaves the width at 0, so it alone causes no
    // upload.
    const bool first = d_changed.getWidth() == 0;
    d_changed =
        first ? area
              : Rect(std::min(d_changed.d_left, area.d_left), std::min(d_changed.d_top, area.d_top),
                     std::max(d_changed.d_right, area.d_right),
                     std::max(d_changed.d_bottom, area.d_bottom));
    d_x += bitmap.width + Gap;
    d_rowBottom = std::max(d_rowBottom, d_y + bitmap.rows + Gap);
    // FreeType measures the bearing upwards from the baseline, but y grows downwards on the
    // screen, hence the minus. A bearing of 640 puts the top edge 10 pixels above the baseline.
    return define(codepoint, area,
                  {glyph.metrics.horiBearingX / Units, -glyph.metrics.horiBearingY / Units});
}

void FreeTypeFont::Atlas::upload() {
    // Makes the call cheap when no glyph is new, since it follows each drawn text.
    if (d_changed.getWidth() == 0) return;
    d_images.getTexture()->updataFromMemory(d_pixels.data(), Size(Side, d_height), d_changed,
                                            Texture::Rgba);
    d_changed = Rect();
}

void FreeTypeFont::Atlas::close() {
    upload();
    // Assigning a new vector gives the memory back, whereas clear() would keep it reserved.
    d_pixels = std::vector<uint32_t>();
}

FreeTypeFont::FreeTypeFont(const String& name, float points, bool antiAlias, const String& fontFile,
                           const String& resourceGroup, bool autoScaled,
                           const Size& nativeResolution)
    : Font(name, "FreeType", fontFile, resourceGroup, autoScaled, nativeResolution),
      d_pointSize(points),
      d_antiAliased(antiAlias) {
    addProperty(&pointSize);
    addProperty(&antialiased);
    // Comes after the members are set, because it reads the size. The qualified name shows that no
    // override in a derived class is called from here. A file that cannot be used makes the
    // constructor throw.
    FreeTypeFont::updateFont();
    constexpr utf32 LastCounted = 256;
    // Counting asks FreeType about each character, so it is done only when the line will be
    // written.
    if (Logger::writes(Informative))
        logLine(Informative, "Succsessfully loaded ",
                std::to_string(d_face->countCovered(LastCounted)), " glyphs");
}

// Defined here because the unique_ptr members can only destroy Face and Atlas where these are
// complete types.
FreeTypeFont::~FreeTypeFont() = default;

void FreeTypeFont::setPointSize(float size) {
    // A rebuild reopens the file and discards all glyphs, so an unchanged size returns early.
    if (d_pointSize == size) return;
    d_pointSize = size;
    updateFont();
}

void FreeTypeFont::setAntiAliased(bool setting) {
    if (d_antiAliased == setting) return;
    d_antiAliased = setting;
    updateFont();
}

void FreeTypeFont::updateFont() {
    // The new face stays local until all checks have passed. If one of them throws, the old face,
    // glyphs and measures are still in place.
    auto face = std::make_unique<Face>(d_filename);
    if (!face->hasCharmap())
        throw GenericException("FreeTypeFont::updateFont: The font '" + d_name +
                               "' does not have a Unicode charmap, and cannot be used.");
    const Vector2 scaling = d_autoScale ? d_scaling : Vector2(1, 1);
    if (!face->setSize(d_pointSize, scaling, System::getSingleton().getRenderer().getDisplayDPI()))
        throw GenericException(
            "FreeTypeFont::load - The font '" + d_name + "' cannot be rasterised at a size of " +
            PropertyHelper::floatToString(d_pointSize) + " points, and cannot be used.");

    // Valid only after setSize, since the measures depend on the chosen size.
    const Face::Line line = face->measureLine();
    d_ascender = line.ascender;
    d_descender = line.descender;
    d_height = line.height;
    d_maxCodepoint = 0xFFFF;
    d_glyphs.clear();
    d_atlases.clear();
    d_face = std::move(face);
    // The old images are gone and the widths may differ, so formatted texts have to be computed
    // again and the screen redrawn.
    measuresChanged();
}

void FreeTypeFont::releaseUnseenGlyphs() {
    // It is all or nothing, because one map holds the glyphs of all textures: a single texture
    // still drawn keeps them all. The face and the measures remain, so a glyph that is needed
    // again is simply made again.
    if (d_atlases.empty() || std::any_of(d_atlases.begin(), d_atlases.end(),
                                         [](const auto& atlas) { return atlas->isDrawn(); }))
        return;
    d_glyphs.clear();
    d_atlases.clear();
}

FontGlyph* FreeTypeFont::makeGlyph(utf32 codepoint) {
    // The access enters a default glyph for the character and marks it as used.
    if (!d_face->covers(codepoint)) return &d_glyphs[codepoint];
    // All digits get the width of the zero, so that the text around a changing number does not
    // move.
    const bool digit = codepoint > '0' && codepoint <= '9';
    // The zero itself is excluded, which ends the recursion. It has to be fetched before
    // rasterise, because loading it overwrites FreeType's slot. If the zero is 10 wide and the one
    // 7, both advance by 10.
    const FontGlyph* const zero = digit ? getGlyphData('0') : nullptr;

    // Done before the entry in d_glyphs exists, so an exception does not leave a used but empty
    // glyph behind.
    const Image* const image = rasterise(codepoint);
    FontGlyph& glyph = d_glyphs[codepoint];
    // advance() reads the slot, which still holds this character from rasterise.
    glyph = {image, zero ? zero->advance : d_face->advance()};
    return &glyph;
}

const Image* FreeTypeFont::rasterise(utf32 codepoint) {
    // Without antialiasing, FreeType delivers one bit per pixel, which monoPixel reads.
    const bool loaded = d_face->load(
        codepoint, d_antiAliased ? FT_LOAD_RENDER : FT_LOAD_RENDER | FT_LOAD_TARGET_MONO);
    const FT_GlyphSlotRec& glyph = d_face->glyph();
    // Comes before the check for failure, because an empty image also needs a texture to belong
    // to.
    if (d_atlases.empty()) addAtlas(codepoint);
    // `loaded` is tested first, since after a failed load the slot's bitmap does not belong to
    // this character.
    if (!loaded || !Atlas::canHold(glyph.bitmap)) {
        logLine(Errors, "Font::loadFreetypeGlyph - Failed to load glyph for codepoint: ",
                PropertyHelper::uintToString(codepoint),
                ".  Will use an empty image for this glyph!");
        return &d_atlases.back()->addEmpty(codepoint);
    }
    if (!d_atlases.back()->reserve(glyph.bitmap)) {
        addAtlas(codepoint);
        // Sure to succeed: a texture that is not the first has the full height, and canHold has
        // compared the glyph with that.
        d_atlases.back()->reserve(glyph.bitmap);
    }
    return &d_atlases.back()->add(codepoint, glyph);
}

void FreeTypeFont::addAtlas(utf32 codepoint) {
    auto atlas = std::make_unique<Atlas>(d_name + "_auto_glyph_images_" + codepoint,
                                         System::getSingleton().getRenderer().createTexture(),
                                         d_atlases.empty() ? Atlas::FirstHeight : Atlas::Side);
    // The new atlas already exists at this point, so a failure to create it leaves the old one
    // open. Afterwards only the last atlas holds pixels in memory.
    if (!d_atlases.empty()) d_atlases.back()->close();
    d_atlases.push_back(std::move(atlas));
}

void FreeTypeFont::uploadGlyphs() {
    // Earlier atlases uploaded their last glyphs when they were closed, so only the last can have
    // new ones.
    if (!d_atlases.empty()) d_atlases.back()->upload();
}

void FreeTypeFont::writeXMLToStream_impl(XMLSerializer& xml) const {
    xml.attribute("Size", PropertyHelper::floatToString(d_pointSize));
    // Written only when it differs from the default of true that makeFont assumes.
    if (!d_antiAliased) xml.attribute("AntiAlias", "false");
}

}  // namespace GUI
