#include "tools/bake/Sheet.h"
#include "engine/core/Error.h"
#include "engine/files/BinaryWriter.h"
#include <algorithm>
#include <fstream>

int Sheet::Pack(std::vector<Item>& items, int gap) {
    // In rows, the highest items first; later ones fill the room that is left beside and above them.
    std::vector<Item*> order;
    for (Item& item : items) order.push_back(&item);
    std::ranges::stable_sort(order, [](const Item* a, const Item* b) { return a->height > b->height; });
    std::vector<Item> rooms;
    int top = gap;
    for (Item* item : order) {
        int width = item->width + gap, height = item->height + gap;
        auto room = std::ranges::find_if(
            rooms, [&](Item& free) { return free.width >= width && free.height >= height; });
        if (room == rooms.end()) {
            room = rooms.insert(rooms.end(), {Width - gap, height, gap, top});
            top += height;
        }
        item->x = room->x;
        item->y = room->y;
        Item above{width, room->height - height, room->x, room->y + height};
        room->x += width;
        room->width -= width;
        rooms.insert(room, above);
    }
    int height = (top + 3) / 4 * 4;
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
