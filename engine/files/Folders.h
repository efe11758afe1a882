#pragma once
#include <filesystem>
#include <string>

// Where the game's files lie on this machine.
namespace Folders {

// All that belongs to the user: XDG_DATA_HOME/kestrow, unless another folder was named.
const std::filesystem::path& Home();
void SetHome(const std::filesystem::path& folder);

// Each backend environment has its own files and preferences. "live" at the start.
const std::filesystem::path& Root();
void SetEnvironment(const std::string& name);
const std::string& Environment();

// The persistent data folder.
const std::filesystem::path& Data();

// For pictures that the user asks for. Where there is no desktop, and on virtual time, it lies in the home.
std::filesystem::path Desktop();

// The read-only folder that ships with the game.
const std::filesystem::path& BuiltIn();

}
