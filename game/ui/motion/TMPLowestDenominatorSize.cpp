#include "game/ui/motion/TMPLowestDenominatorSize.h"
#include "engine/ui/text/Text.h"
#include <algorithm>

REGISTER_COMPONENT(TMPLowestDenominatorSize);

void TMPLowestDenominatorSize::ForceResetLowestSize() {
    if (!sizeSet) return;
    for (size_t i = 0; i < _textList.size(); ++i) {
        _textList[i]->SetSize(largestSizes[i]);
        _textList[i]->SetFits(true);
    }
    sizeSet = false;
}

void TMPLowestDenominatorSize::OnLateUpdate() {
    if (sizeSet || std::ranges::any_of(_textList, [](auto& text) { return text->GetText().empty(); })) return;
    float smallest = INFINITY;
    largestSizes.clear();
    for (auto& text : _textList) {
        smallest = std::min(smallest, text->ShownSize());
        largestSizes.push_back(text->LargestSize());
    }
    for (auto& text : _textList) {
        text->SetFits(false);
        text->SetSize(smallest);
    }
    sizeSet = true;
}
