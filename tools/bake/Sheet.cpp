#include "tools/bake/Sheet.h"
#include "engine/core/Error.h"
#include "engine/files/BinaryWriter.h"
#include <algorithm>
#include <fstream>

int Sheet::Pack(std::vector<Item>& items, int gap) {
    // In rows: the highest items first, so that little room is lost above the others.
    std::vector<Item*> order;
    for (Item& item : items) order.push_back(&item);
    std::ranges::stable_sort(order, [](const Item* a, const Item* b) { return a->height > b->height; });
    int x = gap, y = gap, rowHeight = 0;
    for (Item* item : order) {
        if (x + item->width + gap > Width) {
            x = gap;
            y += rowHeight + gap;
            rowHeight = 0;
        }
        item->x = x;
        item->y = y;
        x += item->width + gap;
        rowHeight = std::max(rowHeight, item->height);
    }
    int height = (y + rowHeight + gap + 3) / 4 * 4;
    if (height > Picture::LargestSide) throw Error("the pictures do not fit one sheet any more");
    return height;
}

void WriteBaked(const std::string& path, const Picture& picture, const std::string& contents) {
    BinaryWriter writer;
    writer.Put(int32_t(picture.width));
    writer.Put(int32_t(picture.height));
    std::ofstream stream(path, std::ios::binary);
    stream << writer.Bytes();
    stream.write(reinterpret_cast<const char*>(picture.pixels.data()),
                 std::streamsize(picture.pixels.size()));
    stream << contents;
    if (!stream.flush()) throw Error(path + " cannot be written");
}
