#pragma once
#include <functional>
#include <string>

class BaseInventoryItem;
struct Car;

// What the workshop asks and tells the player.
namespace WorkshopQuestions {

using Action = std::function<void()>;

// The key of the fitted item that has to make way for that one; empty when there is none.
std::string FindAccessoryToRemove(const Car& car, const BaseInventoryItem& added);

void AskToFit(const Car& car, const BaseInventoryItem& item, Action onYes);
void AskToTakeOff(const Car& car, const BaseInventoryItem& item, Action onYes);
void AskForPlate(std::function<void(const std::string& plate)> onOk, Action onNo);
void ShowPlateError();

}
