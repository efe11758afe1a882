#pragma once

// The answer to a tap that leads to what the settings have switched off, or to an address that is not set.
namespace FeatureDisabled {
void Show();
}
