#pragma once

// A frame that equals the last one is not drawn.
namespace Drawing {

// Unless this was called.
void Repeat();
// Whether the present frame may be drawn.
bool IsOn();

}
