/*
 * Decodes TGA files with colours, grey or a palette, run-length encoded or not. parse() turns the
 * header into a Tga and refuses what the later steps could not handle, so these rely on its
 * checks. decodeTga() then expands the runs, replaces palette indices by colours, and converts row
 * by row to RGB or RGBA, with the top row first. readTgaHeader() stops after parse().
 */
#include <algorithm>
#include <cstring>

#include "platform/Picture.h"

namespace platform {

namespace {

using Bytes = std::vector<uint8_t>;

// The picture types of the header, without the bit that marks run-length encoding.
enum Kind { Palette = 1, Color = 2, Gray = 3 };

// What the header says, with pointers into the caller's bytes. It owns nothing, so those bytes
// must outlive it.
struct Tga {
    int kind = 0;
    bool runs = false;
    int bits = 0;       // of a stored pixel, which is a colour or an index into the palette
    int colorBits = 0;  // of a colour, whether it is stored in the pixels or in the palette
    bool alpha = false;
    bool topFirst = false;
    bool rightFirst = false;
    int width = 0;
    int height = 0;
    int paletteFirst = 0;
    int paletteLength = 0;
    const uint8_t* palette = nullptr;
    const uint8_t* pixels = nullptr;
    const uint8_t* end = nullptr;

    size_t count() const { return size_t(width) * height; }
    // Rounds up, so that 15 bits take 2 bytes.
    int pixelBytes() const { return (bits + 7) / 8; }
    int colorBytes() const { return (colorBits + 7) / 8; }
};

// Also keeps `bits` from being 0, which mostPixels() could not divide by.
bool isKnown(const Tga& tga) {
    switch (tga.kind) {
        case Gray:
            return tga.bits == 8 || tga.bits == 16;
        case Palette:
            // Indices are single bytes, which lookUp() relies on, and it needs at least one entry
            // to fall back on.
            if (tga.bits != 8 || tga.paletteLength == 0) return false;
            [[fallthrough]];
        case Color:
            return tga.colorBits == 15 || tga.colorBits == 16 || tga.colorBits == 24 ||
                   tga.colorBits == 32;
        default:
            return false;
    }
}

// The most pixels that the file's bytes can hold. A header that claims more is refused before any
// memory is allocated.
size_t mostPixels(const Tga& tga) {
    const size_t bytes = tga.end - tga.pixels;
    // A run takes at least one byte and one pixel, and gives up to 128 pixels. With 24 bits that
    // is 4 bytes, so 10 bytes hold at most 2 * 128 = 256 pixels.
    return tga.runs ? bytes / (1 + tga.pixelBytes()) * 128 : bytes / tga.pixelBytes();
}

std::optional<Tga> parse(const void* data, size_t size) {
    constexpr size_t HeaderSize = 18;
    if (size < HeaderSize) return std::nullopt;
    const auto* h = static_cast<const uint8_t*>(data);
    const auto word = [h](int at) { return h[at] | h[at + 1] << 8; };

    Tga tga;
    // Bit 3 marks runs and the rest is the kind: 10 means Color with runs.
    tga.kind = h[2] & ~8;
    tga.runs = h[2] & 8;
    tga.bits = h[16];
    tga.colorBits = tga.kind == Palette ? h[7] : tga.bits;
    // Colours of 16 bits have alpha only if the header's count of alpha bits is not 0. Grey of 16
    // bits is taken as grey and alpha regardless.
    tga.alpha = tga.colorBits == 32 || (tga.colorBits == 16 && (tga.kind == Gray || h[17] & 15));
    tga.rightFirst = h[17] & 0x10;
    tga.topFirst = h[17] & 0x20;
    tga.width = word(12);
    tga.height = word(14);
    tga.paletteFirst = word(3);
    tga.paletteLength = word(5);
    if (!isKnown(tga) || pictureSize(PixelFormat::Rgba8888, tga.width, tga.height) == 0)
        return std::nullopt;

    const size_t paletteAt = HeaderSize + h[0];
    // A palette is skipped even if the pixels do not use it. With no text after the header and 256
    // entries of 24 bits, the pixels begin at 18 + 768 = 786.
    const size_t pixelsAt = paletteAt + (h[1] ? size_t(tga.paletteLength) * ((h[7] + 7) / 8) : 0);
    if (pixelsAt > size || (tga.kind == Palette && !h[1])) return std::nullopt;
    tga.palette = h + paletteAt;
    tga.pixels = h + pixelsAt;
    tga.end = h + size;
    // Without runs, this proves that all pixels are there, so the later steps read them unchecked.
    // With runs it is only a rough limit, and unpack() checks each run.
    if (tga.count() > mostPixels(tga)) return std::nullopt;
    return tga;
}

// Expands run-length encoded pixels; empty when the file ends too early.
Bytes unpack(const Tga& tga) {
    const size_t pixel = tga.pixelBytes();
    Bytes unpacked(tga.count() * pixel);
    const uint8_t* from = tga.pixels;
    uint8_t* to = unpacked.data();
    uint8_t* const end = to + unpacked.size();
    while (to < end) {
        if (from == tga.end) return {};
        const bool repeated = *from & 0x80;
        // The last run may be longer than the rest of the picture.
        const size_t length = std::min<size_t>(((*from++ & 0x7F) + 1) * pixel, end - to);
        const size_t stored = repeated ? pixel : length;
        if (stored > size_t(tga.end - from)) return {};
        std::memcpy(to, from, stored);
        // Repeats the pixel by copying what is already written, doubling it each time. For 0x82
        // with 24 bits, the length is 9: 3 bytes come from the file, then 3 and 3 are copied. A
        // part is no longer than `done`, so the two ranges do not overlap. A run that is not
        // repeated skips this loop.
        for (size_t done = stored, part; done < length; done += part) {
            part = std::min(done, length - done);
            std::memcpy(to + done, to, part);
        }
        from += stored;
        to += length;
    }
    return unpacked;
}

// Replaces each index by its colour from the palette. An invalid index gets the first colour.
Bytes lookUp(const Tga& tga, const uint8_t* indices) {
    const size_t entry = tga.colorBytes();
    Bytes colors(tga.count() * entry);
    for (uint8_t* to = colors.data(); to != colors.data() + colors.size(); to += entry) {
        // The palette stores only the entries from paletteFirst on: if that is 16, index 18 means
        // entry 2.
        const int index = *indices++ - tga.paletteFirst;
        const bool valid = index >= 0 && index < tga.paletteLength;
        std::memcpy(to, tga.palette + (valid ? index : 0) * entry, entry);
    }
    return colors;
}

// `step` is the number of bytes from one written pixel to the next, negative for mirrored rows.
void convertRow(const Tga& tga, const uint8_t* from, uint8_t* to, int step) {
    const int size = tga.colorBytes();
    const bool alpha = tga.alpha;
    const auto eachPixel = [&](auto convert) {
        for (int x = 0; x < tga.width; ++x, from += size, to += step) convert(from, to);
    };
    // Must be tested before the size, since grey with alpha also has 2 bytes and would be read as
    // a packed colour.
    if (tga.kind == Gray) {
        eachPixel([alpha](const uint8_t* gray, uint8_t* rgba) {
            rgba[0] = rgba[1] = rgba[2] = gray[0];
            if (alpha) rgba[3] = gray[1];
        });
    } else if (size == 2) {
        eachPixel([alpha](const uint8_t* packed, uint8_t* rgba) {
            const int color = packed[0] | packed[1] << 8;
            for (int i = 0; i < 3; ++i) {
                // Red lies in bits 10 to 14, green in 5 to 9 and blue in 0 to 4.
                const int channel = color >> (10 - 5 * i) & 31;
                // Repeats the top bits at the bottom so that the full range is reached: 31 becomes
                // 255, and 16 becomes 132.
                rgba[i] = static_cast<uint8_t>(channel << 3 | channel >> 2);
            }
            if (alpha) rgba[3] = color & 0x8000 ? 255 : 0;
        });
    } else {
        eachPixel([alpha](const uint8_t* bgra, uint8_t* rgba) {
            rgba[0] = bgra[2];
            rgba[1] = bgra[1];
            rgba[2] = bgra[0];
            if (alpha) rgba[3] = bgra[3];
        });
    }
}

Picture describe(const Tga& tga) {
    return {tga.alpha ? PixelFormat::Rgba8888 : PixelFormat::Rgb888, tga.width, tga.height, {}, {}};
}

}  // namespace

// The pixels of the result are empty. Since parse() checks the sizes, a file without runs that is
// too short is refused here as well.
std::optional<Picture> readTgaHeader(const void* data, size_t size) {
    const std::optional<Tga> tga = parse(data, size);
    return tga ? std::optional(describe(*tga)) : std::nullopt;
}

std::optional<Picture> decodeTga(const void* data, size_t size) {
    const std::optional<Tga> tga = parse(data, size);
    if (!tga) return std::nullopt;

    Bytes unpacked;
    const uint8_t* colors = tga->pixels;
    if (tga->runs) {
        unpacked = unpack(*tga);
        // parse() allows no picture without pixels, so empty can only mean that the file was cut
        // off.
        if (unpacked.empty()) return std::nullopt;
        colors = unpacked.data();
    }
    if (tga->kind == Palette) {
        // lookUp() may be reading from `unpacked` itself. That works because the old bytes are
        // replaced only after it has returned, and then `colors` must point to the new ones.
        unpacked = lookUp(*tga, colors);
        colors = unpacked.data();
    }

    Picture picture = describe(*tga);
    const int channels = tga->alpha ? 4 : 3;
    const size_t row = size_t(tga->width) * channels;
    picture.pixels.resize(row * tga->height);
    for (int y = 0; y < tga->height; ++y) {
        // Rows are stored from the bottom up unless the header says otherwise: with a height of 3,
        // the first stored row becomes row 2.
        uint8_t* to = &picture.pixels[row * (tga->topFirst ? y : tga->height - 1 - y)];
        // A mirrored row is written from its last pixel backwards.
        if (tga->rightFirst) to += row - channels;
        convertRow(*tga, colors, to, tga->rightFirst ? -channels : channels);
        // By now each pixel is a colour, even if the file stored an index, so the step is
        // colorBytes() and not pixelBytes().
        colors += size_t(tga->width) * tga->colorBytes();
    }
    return picture;
}

}  // namespace platform
