#include "engine/ui/text/Letters.h"
#include "engine/files/BinaryReader.h"
#include "engine/render/pictures/BakedSheet.h"
#include <algorithm>

static uint64_t PairOf(char32_t first, char32_t second) { return uint64_t(first) << 32 | second; }

// As tools/bake has written it.
struct LetterSheet {
    float pixelsPerEm = 0, spread = 0;
    Letters cuts[3];
    std::vector<int32_t> heights; // where each alphabet ends
    AssetPtr<BakedSheet> picture;
    AssetPtr<Texture> texture; // the same

    LetterSheet() {
        picture = MakeAsset<BakedSheet>("letters", Texture::Filter::Linear);
        texture = AssetPtr<Texture>(picture.Shared());
        std::string notes = picture->ReadNotes();
        BinaryReader reader(notes);
        pixelsPerEm = reader.Take<float>();
        spread = reader.Take<float>();
        heights = reader.TakeArray<int32_t>();
        picture->UseRows(heights.at(0));
        for (Letters& cut : cuts) ReadCut(reader, cut);
    }

    void Show(float top) const {
        if (top <= float(picture->Height())) return;
        auto end = std::ranges::find_if(heights, [=](int32_t height) { return top <= float(height); });
        if (end != heights.end()) picture->UseRows(*end);
    }

    void ReadCut(BinaryReader& reader, Letters& cut) const {
        cut.ascent = reader.Take<float>();
        cut.descent = reader.Take<float>();
        for (int count = reader.Take<int32_t>(); count > 0; --count) {
            Letters::Letter& letter = cut.letters[reader.Take<uint32_t>()];
            letter.advance = reader.Take<float>();
            for (float* value : {&letter.place.min.x, &letter.place.min.y}) *value = reader.Take<float>();
            Rect& onSheet = letter.onSheet;
            for (float* value : {&onSheet.min.x, &onSheet.min.y, &onSheet.size.x, &onSheet.size.y})
                *value = float(reader.Take<int32_t>());
            letter.place.size = onSheet.size / pixelsPerEm;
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
void Letters::Show(const Letter& letter) { GetSheet().Show(letter.onSheet.Max().y); }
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
