#pragma once

// The answer to a tap that leads to what the settings have switched off, or what the game doesn't have yet.
namespace FeatureDisabled {
void Show();
}
