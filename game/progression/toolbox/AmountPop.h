#pragma once
#include "engine/core/Ref.h"
#include <vector>

class Text;

// What holds the first of these labels swells for a moment: an amount has been counted up.
void PopFirstAmount(const std::vector<Ref<Text>>& labels);
