#pragma once
#include <string>

// Draws all SVG files below assets/icons at twice their size: the common ones into two sheets, the others
// into a file each.
void BakeIcons(const std::string& folder);
