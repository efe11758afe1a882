#include "tools/bake/Icons.h"
#include "engine/core/Error.h"
#include "engine/files/BinaryWriter.h"
#include "tools/bake/Sheet.h"
#include <algorithm>
#include <array>
#include <atomic>
#include <filesystem>
#include <future>
#include <pugixml.hpp>
#include <sstream>
#include <thread>

namespace {

constexpr int Zoom = 2;
constexpr int Gap = 8; // keeps neighbours apart when the sheet is shown at a quarter of its size

struct Icon {
    std::string name;
    std::array<float, 4> border{}; // left, bottom, right, top
    bool isInRaces = false;
    Picture picture;
};

std::string Quoted(const std::string& text) { return "'" + text + "'"; }

Icon ReadIcon(const std::filesystem::path& file, const std::string& name) {
    if (name.find('\'') != std::string::npos) throw Error(name + ": a quote has no place in a file name");
    Icon icon{.name = name};
    pugi::xml_document document;
    if (!document.load_file(file.c_str())) throw Error(name + " is not an SVG file");
    // Parts that keep their width when the picture is stretched.
    std::istringstream border(document.document_element().attribute("data-border").value());
    for (float& side : icon.border) {
        border >> side;
        side *= Zoom;
    }
    icon.isInRaces = document.document_element().attribute("data-in-races").as_bool();
    std::string command = "rsvg-convert --zoom " + std::to_string(Zoom) + " " + Quoted(file);
    std::unique_ptr<FILE, int (*)(FILE*)> pipe(popen(command.c_str(), "r"), pclose);
    std::string bytes;
    char buffer[65536];
    while (size_t count = pipe ? fread(buffer, 1, sizeof buffer, pipe.get()) : 0) bytes.append(buffer, count);
    auto picture = Picture::Decode(bytes);
    if (!picture) throw Error(name + " cannot be drawn");
    icon.picture = std::move(*picture);
    return icon;
}

// The outermost pixels are repeated around it, so that straight edges stay full when the picture is
// stretched.
void Copy(const Picture& from, Picture& to, const Sheet::Item& item) {
    constexpr int Around = Gap / 2;
    for (int y = -Around; y < item.height + Around; ++y)
        for (int x = -Around; x < item.width + Around; ++x)
            std::copy_n(from.At(std::clamp(x, 0, item.width - 1), std::clamp(y, 0, item.height - 1)), 4,
                        to.At(item.x + x, item.y + y));
}

void Write(const std::string& file, const Picture& sheet, const std::vector<Icon>& icons,
           const std::vector<Sheet::Item>& items) {
    BinaryWriter contents;
    contents.Put(100.0f * Zoom);
    contents.Put(int32_t(icons.size()));
    for (size_t i = 0; i < icons.size(); ++i) {
        contents.PutText(icons[i].name);
        for (int number : {items[i].x, items[i].y, items[i].width, items[i].height})
            contents.Put(float(number));
        for (float side : icons[i].border) contents.Put(side);
    }
    WriteBaked(file, sheet, contents.Bytes());
}

// Shapes and signs are on every screen and share two sheets; all others take memory only where they are
// shown.
bool IsCommon(const Icon& icon) {
    return (icon.name.starts_with("icons/ui/") || icon.name.starts_with("icons/sign/")) &&
           std::max(icon.picture.width, icon.picture.height) <= 128 * Zoom;
}

// A race does without the other sheet while it is driven.
bool IsSign(const Icon& icon) { return icon.name.starts_with("icons/sign/") && !icon.isInRaces; }

void WriteSheet(const std::string& file, const std::vector<Icon>& icons) {
    std::vector<Sheet::Item> items;
    for (const Icon& icon : icons) items.push_back({icon.picture.width, icon.picture.height});
    Picture sheet(Sheet::Width, Sheet::Pack(items, Gap));
    for (size_t i = 0; i < icons.size(); ++i) Copy(icons[i].picture, sheet, items[i]);
    Write(file, sheet, icons, items);
}

// None when it has a file of its own.
std::optional<Icon> BakeIcon(const std::filesystem::path& source, const std::filesystem::path& folder) {
    std::string name = source.lexically_relative("assets").replace_extension();
    std::filesystem::path own = folder / "single" / name;
    if (exists(own) &&
        last_write_time(own) >
            std::max(last_write_time(source), last_write_time(std::filesystem::path("/proc/self/exe"))))
        return {};
    Icon icon = ReadIcon(source, name);
    if (IsCommon(icon)) return icon;
    create_directories(own.parent_path());
    Write(own, icon.picture, {icon}, {{icon.picture.width, icon.picture.height}});
    return {};
}

}

void BakeIcons(const std::string& folder) {
    std::vector<std::filesystem::path> files;
    for (auto& entry : std::filesystem::recursive_directory_iterator("assets/icons"))
        if (entry.path().extension() == ".svg") files.push_back(entry.path());
    std::ranges::sort(files);
    std::vector<std::optional<Icon>> baked(files.size());
    std::atomic<size_t> next = 0;
    std::vector<std::future<void>> workers;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
        workers.push_back(std::async(std::launch::async, [&] {
            for (size_t k = next++; k < files.size(); k = next++) baked[k] = BakeIcon(files[k], folder);
        }));
    for (auto& worker : workers) worker.get();

    std::vector<Icon> shapes, signs;
    for (auto& icon : baked)
        if (icon) (IsSign(*icon) ? signs : shapes).push_back(std::move(*icon));
    WriteSheet(folder + "/signs", signs);
    WriteSheet(folder + "/icons", shapes);
}
