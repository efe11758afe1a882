#pragma once
#include <string>

// With PICTURES=DIR in the environment, saves the next frame there as NAME.png.
void SavePicture(const std::string& name);
