/*
 * Writes the entries of MVDebug that pass the current mask into a row of text fields, and makes
 * the buttons that change this mask. Every switch ends in SetMask, which stores the mask in
 * MVDebug, recolours the buttons and redraws. CreateFilter has to run first, since ToggleLogTypes
 * ignores a kind without a button.
 */
#include "game/shell/debug/DebugLogView.h"
#include "engine/core/text/Utf8.h"
#include "engine/scene/assets/Template.h"
#include "engine/ui/text/Text.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/ui/buttons/MVButton.h"
#include <ranges>

REGISTER_COMPONENT(DebugLogView);

static constexpr size_t MaxCharsInLog = 15000; // of one text
// All bits below GAMESPARKSRESPONSE, which itself gets no button: were it 8, this would be 7, for
// the kinds 1, 2 and 4.
static constexpr int AllLogs = int(MVLogType::GAMESPARKSRESPONSE) - 1;

static void ColorFilterButton(MVButton& button, bool isOn) {
    if (!MVManagers::instance) return;
    const ColorHandler& colors = *MVManagers::instance->colorHandler;
    button.SetColor(isOn ? *colors.buttonColorOrange : *colors.buttonColorGray);
}

void DebugLogView::CreateFilter() {
    // The panel calls this at each opening; a second run would double the buttons and put the mask
    // back to the default.
    if (!logButtons.empty()) return;
    auto add = [this](MVLogType type, std::function<void()> click) -> MVButton& {
        MVButton& button = *_logBttnTemplate->Instantiate(_logButtonsParent.Get()).Get<MVButton>();
        button.object->name = NameOf(type);
        button.SetButtonText(button.object->name);
        button.OnAnimateUpCompleted.Add(this, std::move(click));
        return button;
    };
    // Not kept in logButtons, so SetMask leaves it gray.
    ColorFilterButton(add(MVLogType::NONE, [this] { ToggleLogNone(); }), false);
    for (int bit = 1; bit <= AllLogs; bit *= 2)
        logButtons[MVLogType(bit)] = &add(MVLogType(bit), [=, this] { ToggleLogTypes(MVLogType(bit)); });
    SetMask(MVDebug::defaultLog);
}

void DebugLogView::ToggleLogTypes(MVLogType type) {
    // Flips one bit: a mask of 5 with kind 4 gives 1, and the next click gives 5 again.
    if (logButtons.contains(type)) SetMask(MVDebug::currentLogs ^ int(type));
}

void DebugLogView::ToggleLogNone() { SetMask(MVDebug::currentLogs == 0 ? AllLogs : 0); }

void DebugLogView::SetMask(int mask) {
    MVDebug::currentLogs = mask;
    for (auto& [type, button] : logButtons) ColorFilterButton(*button, mask & int(type));
    Redraw();
}

void DebugLogView::Redraw() {
    std::vector<std::string> chunks(debugTexts.size());
    size_t current = 0, length = 0;
    for (auto& entry : MVDebug::instance->debugStringsCollection.debugStrings | std::views::reverse) {
        if (!entry.IsInside(MVDebug::currentLogs)) continue;
        std::string line = entry.ToStringRichText();
        chunks.at(current) += line + "\n";
        length += Utf8::Length(line);
        // Checked after the line is added, so a text may run past the limit, but no line is split
        // between two texts.
        if (length <= MaxCharsInLog) continue;
        length = 0;
        // With three texts, the first two are filled and the step to index 2 ends the loop.
        if (++current + 1 >= chunks.size()) break;
    }
    for (size_t i = 0; i < chunks.size(); ++i) debugTexts[i]->SetText(chunks[i]);
}

void DebugLogView::Shrink() {
    for (auto& text : debugTexts | std::views::drop(1)) text->SetText("");
}
