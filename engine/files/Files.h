#pragma once
#include "engine/core/threads/Task.h"
#include "engine/core/time/DateTime.h"
#include "engine/files/Folders.h"
#include <string_view>
#include <vector>

// Files by a name relative to a folder, the persistent data folder unless another one is given. A name that
// would lead out of it is refused. Texts are UTF-8; bytes travel as std::string too. Any thread.
namespace Files {

using Folder = const std::filesystem::path&;

bool Exists(const std::string& name, Folder folder = Folders::Data());
// None when the file is missing or cannot be read.
std::optional<std::string> ReadText(const std::string& name, Folder folder = Folders::Data());
std::optional<std::string> ReadBytes(const std::string& name, Folder folder = Folders::Data(),
                                     size_t most = SIZE_MAX);
// Makes missing folders. A program that is killed meanwhile leaves the old content or the new one. Only the
// user can read what is written.
bool Write(const std::string& name, std::string_view content, Folder folder = Folders::Data());
// Beside the frames, which a slow disk would hold up. The file reads as the new content at once, and nothing
// older follows a later Write or Delete; a folder's list and the write time come with the disk. What cannot
// be written is tried again. False for a name that is refused.
bool WriteAside(const std::string& name, std::string content, Folder folder = Folders::Data());
// For the end of the program: returns when all that was written aside is on the disk, or cannot be.
void FinishWriting();
bool Delete(const std::string& name, Folder folder = Folders::Data());
std::optional<DateTime> WriteTime(const std::string& name, Folder folder = Folders::Data());
// As if it had been written now.
void Touch(const std::string& name, Folder folder = Folders::Data());

// With all that is in it.
bool DeleteFolder(const std::string& name, Folder folder = Folders::Data());

enum class Depth { Top, Nested };
// Names of the files in a sub-folder ("" is the folder itself) that match a pattern with * and ?, in order.
std::vector<std::string> List(const std::string& subFolder, const std::string& pattern,
                              Depth depth = Depth::Top, Folder folder = Folders::Data());

// Reads a file that ships with the game; it arrives in a later frame. No value when it is missing.
Task<std::string> Load(const std::string& name, Folder folder = Folders::BuiltIn());

}
