#include "tools/bake/Letters.h"
#include "engine/core/Error.h"
#include "engine/files/BinaryWriter.h"
#include "tools/bake/Sheet.h"
#include <algorithm>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_MODULE_H
#include <future>

namespace {

constexpr int PixelsPerEm = 64, Spread = 12;
constexpr const char* Cuts[] = {"Lato-Bold", "Lato-Black", "Lato-BlackItalic"};

// Each of these lies above the ones before it, and takes memory in the game only when it is wanted.
enum Alphabet { Plain, Accented, Cyrillic, Rare, AlphabetCount };

Alphabet AlphabetOf(char32_t character) {
    if (character >= 0x400 && character < 0x500) return Cyrillic;
    if (character >= 0x100 && character < 0x180) return Rare;
    return character >= 0xa0 && character < 0x100 ? Accented : Plain;
}

std::vector<char32_t> Characters() {
    std::vector<char32_t> all;
    auto add = [&](char32_t from, char32_t to) {
        for (; from <= to; ++from) all.push_back(from);
    };
    add(0x20, 0x7e);
    add(0xa0, 0xff);
    add(0x100, 0x17f); // names come from all over Europe
    add(0x400, 0x45f);
    for (char32_t single :
         U"\u0490\u0491\u2013\u2014\u2018\u2019\u201a\u201c\u201d\u201e\u2022\u2026\u2009\u202f"
         U"\u2039\u203a\u20ac\u2116\u2122\u2212")
        if (single) all.push_back(single);
    return all;
}

struct Glyph {
    uint32_t character = 0;
    float advance = 0;
    int left = 0, bottom = 0;
    Sheet::Item item{0, 0};
    std::vector<uint8_t> pixels; // from the top row down
};

struct Cut {
    std::vector<Glyph> glyphs;
    float ascent = 0, descent = 0;
    struct Pair {
        uint32_t first, second;
        float distance;
    };
    std::vector<Pair> pairs;
};

void Check(int error, const std::string& what) {
    if (error) throw Error(what + " failed with code " + std::to_string(error));
}

// One for each thread.
class Font {
public:
    explicit Font(const std::string& name) {
        Check(FT_Init_FreeType(&library), "starting the letter renderer");
        FT_Int spread = Spread;
        Check(FT_Property_Set(library, "sdf", "spread", &spread), "setting the spread");
        std::string file = "/usr/share/fonts/truetype/lato/" + name + ".ttf";
        Check(FT_New_Face(library, file.c_str(), 0, &face), "reading " + file);
        Check(FT_Set_Pixel_Sizes(face, 0, PixelsPerEm), "setting the size");
    }
    ~Font() { FT_Done_FreeType(library); }
    Font(const Font&) = delete;
    Font& operator=(const Font&) = delete;

    FT_Library library = nullptr;
    FT_Face face = nullptr;
};

Glyph DrawGlyph(FT_Face face, char32_t character) {
    Check(FT_Load_Char(face, character, FT_LOAD_NO_HINTING), "reading a letter");
    FT_GlyphSlot slot = face->glyph;
    Glyph glyph{.character = character, .advance = float(slot->linearHoriAdvance) / 65536 / PixelsPerEm};
    if (slot->outline.n_points == 0) return glyph;
    Check(FT_Render_Glyph(slot, FT_RENDER_MODE_SDF), "drawing a letter");
    const FT_Bitmap& bitmap = slot->bitmap;
    glyph.item = {int(bitmap.width), int(bitmap.rows)};
    glyph.left = slot->bitmap_left;
    glyph.bottom = slot->bitmap_top - int(bitmap.rows);
    for (unsigned row = 0; row < bitmap.rows; ++row) {
        const uint8_t* start = bitmap.buffer + int(row) * bitmap.pitch;
        glyph.pixels.insert(glyph.pixels.end(), start, start + bitmap.width);
    }
    return glyph;
}

std::vector<Glyph> DrawGlyphs(const std::string& name, std::vector<char32_t> characters) {
    Font font(name);
    std::vector<Glyph> glyphs;
    for (char32_t character : characters) glyphs.push_back(DrawGlyph(font.face, character));
    return glyphs;
}

std::vector<Cut::Pair> ReadPairs(FT_Face face, const std::vector<char32_t>& characters) {
    std::vector<Cut::Pair> pairs;
    for (char32_t first : characters)
        for (char32_t second : characters) {
            FT_Vector distance{};
            FT_Get_Kerning(face, FT_Get_Char_Index(face, first), FT_Get_Char_Index(face, second),
                           FT_KERNING_UNSCALED, &distance);
            float ems = float(distance.x) / float(face->units_per_EM);
            if (std::abs(ems) > 0.01f)
                pairs.push_back({first, second, ems}); // what nobody would see is left out
        }
    return pairs;
}

Cut ReadCut(const std::string& name) {
    Font font(name);
    std::vector<char32_t> characters = Characters();
    std::erase_if(characters, [&](char32_t character) { return !FT_Get_Char_Index(font.face, character); });
    // Drawing takes long: several threads share it.
    std::vector<std::future<std::vector<Glyph>>> parts;
    constexpr size_t PartSize = 100;
    for (size_t i = 0; i < characters.size(); i += PartSize) {
        std::vector part(characters.begin() + long(i),
                         characters.begin() + long(std::min(i + PartSize, characters.size())));
        parts.push_back(std::async(std::launch::async, DrawGlyphs, name, part));
    }
    Cut cut;
    float units = font.face->units_per_EM;
    cut.ascent = float(font.face->ascender) / units;
    cut.descent = float(-font.face->descender) / units;
    cut.pairs = ReadPairs(font.face, characters);
    for (auto& part : parts)
        for (Glyph& glyph : part.get()) cut.glyphs.push_back(std::move(glyph));
    return cut;
}

// Tells the height that they take.
int Pack(Cut& cut, Alphabet alphabet, int bottom) {
    std::vector<Glyph*> glyphs;
    std::vector<Sheet::Item> items;
    for (Glyph& glyph : cut.glyphs)
        if (AlphabetOf(glyph.character) == alphabet) glyphs.push_back(&glyph), items.push_back(glyph.item);
    int height = Sheet::Pack(items, 1);
    for (size_t i = 0; i < items.size(); ++i) {
        glyphs[i]->item = items[i];
        glyphs[i]->item.y += bottom;
    }
    return height;
}

void Put(BinaryWriter& writer, const Cut& cut) {
    writer.Put(cut.ascent);
    writer.Put(cut.descent);
    writer.PutList(cut.glyphs, [&](const Glyph& glyph) {
        writer.Put(glyph.character);
        writer.Put(glyph.advance);
        for (int number : {glyph.left, glyph.bottom}) writer.Put(float(number) / PixelsPerEm);
        for (int number : {glyph.item.x, glyph.item.y, glyph.item.width, glyph.item.height})
            writer.Put(int32_t(number));
    });
    writer.PutList(cut.pairs, [&](const Cut::Pair& pair) {
        writer.Put(pair.first);
        writer.Put(pair.second);
        writer.Put(pair.distance);
    });
}

}

void BakeLetters(const std::string& folder) {
    std::vector<std::future<Cut>> readers;
    for (const char* name : Cuts) readers.push_back(std::async(std::launch::async, ReadCut, name));
    std::vector<Cut> cuts;
    for (auto& reader : readers) cuts.push_back(reader.get());
    int height = 0;
    std::vector<int32_t> heights;
    for (int alphabet = 0; alphabet < AlphabetCount; ++alphabet) {
        int own = 0;
        for (Cut& cut : cuts) own = std::max(own, Pack(cut, Alphabet(alphabet), height));
        heights.push_back(height += own);
    }
    Picture picture(Sheet::Width, height);
    for (size_t i = 3; i < picture.pixels.size(); i += 4) picture.pixels[i] = 255;
    BinaryWriter contents;
    contents.Put(float(PixelsPerEm));
    contents.Put(float(Spread));
    contents.PutArray(heights);
    for (size_t channel = 0; channel < cuts.size(); ++channel) {
        for (const Glyph& glyph : cuts[channel].glyphs)
            for (int row = 0; row < glyph.item.height; ++row)
                for (int x = 0; x < glyph.item.width; ++x)
                    picture.At(glyph.item.x + x, glyph.item.y + glyph.item.height - 1 - row)[channel] =
                        glyph.pixels[size_t(row * glyph.item.width + x)];
        Put(contents, cuts[channel]);
    }
    WriteBaked(folder + "/letters", picture, contents.Bytes());
}
