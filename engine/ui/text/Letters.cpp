#include "engine/ui/text/Letters.h"
#include "engine/files/BinaryReader.h"
#include "engine/render/pictures/BakedSheet.h"
#include "engine/render/pictures/Texture.h"

static uint64_t PairOf(char32_t first, char32_t second) { return uint64_t(first) << 32 | second; }

// As tools/bake has written it.
struct LetterSheet {
    float pixelsPerEm = 0, spread = 0;
    Letters cuts[3];
    AssetPtr<Texture> texture;

    LetterSheet() {
        auto sheet = MakeAsset<BakedSheet>("letters", Texture::Filter::Linear);
        std::string notes = sheet->ReadNotes();
        BinaryReader reader(notes);
        Vec2 whole(sheet->Width(), sheet->Height());
        texture = AssetPtr<Texture>(sheet.Shared());
        pixelsPerEm = reader.Take<float>();
        spread = reader.Take<float>();
        for (Letters& cut : cuts) ReadCut(reader, cut, whole);
    }

    void ReadCut(BinaryReader& reader, Letters& cut, Vec2 whole) const {
        cut.ascent = reader.Take<float>();
        cut.descent = reader.Take<float>();
        cut.capitals = reader.Take<float>();
        for (int count = reader.Take<int32_t>(); count > 0; --count) {
            Letters::Letter& letter = cut.letters[reader.Take<uint32_t>()];
            letter.advance = reader.Take<float>();
            for (float* value : {&letter.place.min.x, &letter.place.min.y}) *value = reader.Take<float>();
            for (float* value : {&letter.uv.min.x, &letter.uv.min.y, &letter.uv.size.x, &letter.uv.size.y})
                *value = float(reader.Take<int32_t>());
            letter.place.size = letter.uv.size / pixelsPerEm;
            letter.uv = {letter.uv.min / whole, letter.uv.size / whole};
        }
        for (int count = reader.Take<int32_t>(); count > 0; --count) {
            auto first = reader.Take<uint32_t>(), second = reader.Take<uint32_t>();
            cut.distances[PairOf(first, second)] = reader.Take<float>();
        }
    }
};

static const LetterSheet& GetSheet() {
    static const LetterSheet& sheet = *new LetterSheet;
    return sheet;
}

const Letters& Letters::Of(Cut cut) { return GetSheet().cuts[int(cut)]; }
const AssetPtr<Texture>& Letters::Sheet() { return GetSheet().texture; }
float Letters::PixelsPerEm() { return GetSheet().pixelsPerEm; }
float Letters::Spread() { return GetSheet().spread; }

const Letters::Letter& Letters::Get(char32_t character) const {
    auto found = letters.find(character);
    return found == letters.end() ? letters.at('?') : found->second;
}

float Letters::Distance(char32_t first, char32_t second) const {
    auto found = distances.find(PairOf(first, second));
    return found == distances.end() ? 0 : found->second;
}
