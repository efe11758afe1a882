#include "game/core/storage/LostAnswer.h"
#include "engine/files/Files.h"

static bool CanSave() {
    constexpr size_t Size = 1 << 16; // on a full disk there may still be room for a few bytes
    static const char* const trial = "room_trial";
    bool isWritten = Files::Write(trial, std::string(Size, ' '), Folders::Home());
    Files::Delete(trial, Folders::Home());
    return isWritten;
}

LostAnswer LostAnswer::Explain() {
    if (CanSave()) return {"not_connected", "not_connected_message"};
    return {"cannot_save", "cannot_save_message"};
}
