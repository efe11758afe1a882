#include "game/core/storage/LostAnswer.h"
#include "engine/files/Folders.h"
#include <fstream>

static bool CanSave() {
    constexpr size_t Size = 1 << 16; // on a full disk there may still be room for a few bytes
    const std::filesystem::path trial = Folders::Home() / "room_trial";
    std::ofstream file(trial);
    file << std::string(Size, ' ');
    file.close(); // the system has it: to wait for a slow disk, too, would hold up the frame
    std::error_code ignored;
    std::filesystem::remove(trial, ignored);
    return !file.fail();
}

LostAnswer LostAnswer::Explain() {
    if (CanSave()) return {"not_connected", "not_connected_message"};
    return {"cannot_save", "cannot_save_message"};
}
