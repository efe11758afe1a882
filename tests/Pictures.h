#pragma once
#include <string>

class Picture;

// With PICTURES=DIR in the environment, saves the next frame there as NAME.png, or the picture that is given.
void SavePicture(const std::string& name);
void SavePicture(const std::string& name, const Picture& picture);
