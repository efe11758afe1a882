#include "game/shell/storage/LostAnswer.h"
#include "engine/files/Files.h"

static bool CanSave() {
    constexpr size_t Size = 1 << 16; // on a full disk there may still be room for a few bytes
    static const char* const trial = "room_trial";
    bool isWritten = Files::Write(trial, std::string(Size, ' '), Folders::Home());
    Files::Delete(trial, Folders::Home());
    return isWritten;
}

const char* LostAnswer::HeadlineKey() { return CanSave() ? "not_connected" : "cannot_save"; }
const char* LostAnswer::ReasonKey() { return CanSave() ? "not_connected_message" : "cannot_save_message"; }
