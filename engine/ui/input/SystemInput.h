#pragma once

// Hands what the window is told of fingers, mouse and keys to Input.
namespace SystemInput {

void Listen();

// The system shows its keyboard while a text is edited.
void BeginTyping();
void EndTyping();

}
