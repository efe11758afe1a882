#pragma once
#include <functional>

// The questions by which a player renames the account, leaves it, or deletes it.
namespace AccountQuestions {

// onChanged runs once the player record has the new name.
void AskForDisplayName(const std::function<void()>& onChanged);
void AskToSignOut();
// Twice: the second time a word has to be typed.
void AskToDeleteUser();

}
