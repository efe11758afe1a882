#include "game/progression/achievements/GoalTexts.h"
#include "engine/core/text/Culture.h"
#include "game/core/MVManagers.h"
#include "game/core/MVTimeHandler.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/GenericReward.h"
#include "game/data/ToolboxContentAmount.h"
#include "game/data/cars/CarTag.h"
#include "game/data/collections/MVUnicarManager.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/ui/MVResources.h"
#include <charconv>

static bool IsInMiles() { return LocalizationManager::currentDistanceUnit == DistanceUnit::Miles; }

static bool IsConverted(const MetadataCollectionAchievement& achievement) {
    return IsInMiles() && (achievement.Category == AchievementCategory::DistanceDriven ||
                           achievement.Category == AchievementCategory::SpeedReached);
}

int GoalTexts::ShownGoal(const MetadataCollectionAchievement& achievement, int goalValue) {
    return IsConverted(achievement) ? int(LocalizationManager::ConvertUnit(float(goalValue), true))
                                    : goalValue;
}

int GoalTexts::ShownCounter(const MetadataCollectionAchievement& achievement, int goalValue, int counter) {
    if (!IsConverted(achievement) || goalValue <= 0) return counter;
    int shownGoal = ShownGoal(achievement, goalValue);
    int rawGoal = int(LocalizationManager::ConvertUnit(float(goalValue), false));
    if (rawGoal == 0) return counter * shownGoal / goalValue;
    return int(double(LocalizationManager::ConvertUnit(float(counter), false)) * shownGoal / rawGoal);
}

static void ReplaceAll(std::string& text, std::string_view word, const std::string& replacement) {
    for (size_t at = text.find(word); at != text.npos; at = text.find(word, at + replacement.size()))
        text.replace(at, word.size(), replacement);
}

// Placeholders like "{tag_sport}". What is put in is not searched again.
static void ReplaceKeyed(std::string& text, std::string_view prefix,
                         const std::function<std::string(const std::string& key)>& textOf) {
    for (size_t at = text.find(prefix); at != text.npos; at = text.find(prefix, at)) {
        size_t key = at + prefix.size(), end = text.find('}', key);
        if (end == text.npos) return;
        std::string replacement = textOf(text.substr(key, end - key));
        text.replace(at, end + 1 - at, replacement);
        at += replacement.size();
    }
}

static std::string InBold(const std::string& text) { return "<b>" + text + "</b>"; }

static std::string UnicarName(const std::string& key) {
    Ptr<UniCar> type = MVManagers::instance->mvUnicarManager->GetUnicarByKey(key);
    return type && type->Uni_key == key ? type->GetName() : "";
}

static int ToolboxId(const std::string& text) {
    int id = 0;
    const char* end = text.data() + text.size();
    return std::from_chars(text.data(), end, id).ptr == end ? id : 0;
}

static LanguageFileAchievementGoal TextsOf(const Guid& achievementId, const Guid& goalId) {
    return LocalizationManager::instance->GetLocalizedAchievementGoal(achievementId, goalId);
}

std::string GoalTexts::AchievementDescription(const Guid& achievementId, const Guid& goalId, int goalValue) {
    std::string text = TextsOf(achievementId, goalId).Description, goal = InBold(std::to_string(goalValue));
    ReplaceAll(text, "{goal}", goal);
    ReplaceAll(text, "{tools}",
               MVResources::GetRessourcesIconAndAmount(Localized("tools"), SpriteIcons::toolsIcon));
    ReplaceAll(text, "{goal_speed}", goal + " " + LocalizationManager::GetSpeedUnit());
    ReplaceAll(text, "{goal_distance}", goal + " " + LocalizationManager::GetDistanceUnit());
    if (IsInMiles()) {
        ReplaceAll(text, "km/t", "mph");
        ReplaceAll(text, "km/h", "mph");
        ReplaceAll(text, "km", "miles");
    }
    ReplaceKeyed(text, "{tag_", [](auto& key) { return CarTag::GetColoredLocalizedTag(key, true); });
    ReplaceKeyed(text, "{unicar_", [](auto& key) { return InBold(UnicarName(key)); });
    ReplaceKeyed(text, "{track_", [](auto& key) { return InBold(Localized(key)); });
    ReplaceKeyed(text, "{toolbox_", [](auto& key) {
        return InBold(
            MVResources::GetRessourcesIconAndAmount("", SpriteIcons::toolboxesIcon, ToolboxId(key)));
    });
    return text;
}

std::string GoalTexts::AchievementDescriptionRaw(const Guid& achievementId, const Guid& goalId,
                                                 int goalValue) {
    std::string text = TextsOf(achievementId, goalId).Description;
    ReplaceAll(text, "{goal}", std::to_string(goalValue));
    ReplaceAll(text, "{tools}", Localized("tools"));
    ReplaceKeyed(text, "{tag_", [](auto& key) { return CarTag::GetLocalizedTag(key, false); });
    ReplaceKeyed(text, "{unicar_", UnicarName);
    ReplaceKeyed(text, "{track_", [](auto& key) { return Localized(key); });
    ReplaceKeyed(text, "{toolbox_", [](auto& key) {
        return FillText(Localized("x_toolbox"), "", MVResources::GetToolboxName(ToolboxId(key)));
    });
    return text;
}

std::string GoalTexts::GroupName(AchievementGroup group) {
    return Localized("achievements", "ach_" + Culture::Invariant().ToLower(NameOf(group)));
}

Ptr<ToolboxContentAmount>
GoalTexts::CreateToolboxContentFromAchievement(const MetadataCollectionAchievement& achievement,
                                               const MetadataCollectionAchievementGoal& goal,
                                               std::optional<DateTime> collectedAt) {
    GenericReward reward{.tools = goal.RewardTools,
                         .greens = goal.RewardGreens,
                         .xp = goal.RewardXp,
                         .toolboxId = goal.RewardToolbox,
                         .unicarKey = goal.RewardUnicar,
                         .accessoryKey = goal.RewardAccessory};
    Ptr<ToolboxContentAmount> content = reward.ToToolboxContent();
    const Guid &id = achievement.AchievementId, &goalId = goal.AchievementGoalId;
    content->toolboxName = TextsOf(id, goalId).Name;
    content->extraText = AchievementDescription(id, goalId, ShownGoal(achievement, goal.Value));
    if (collectedAt) {
        const Color& grey = MVManagers::instance->colorHandler->buttonColorGray->baseColor;
        std::string date = InBold(MVTimeHandler::FormatDateTime(*collectedAt, true));
        content->extraText +=
            "\n\n<color=#" + grey.ToHex() + ">" + FillText(Localized("achievements", "claimed_at"), date);
    }
    return content;
}
