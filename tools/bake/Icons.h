#pragma once
#include <string>

// Draws all SVG files below assets/icons into one sheet, at twice their size.
void BakeIcons(const std::string& folder);
