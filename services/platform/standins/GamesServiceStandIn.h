#pragma once
#include "engine/core/Entity.h"
#include "services/platform/GamesService.h"
#include <map>

// A games service with one user. Without asking it signs in only who has signed in before.
class GamesServiceStandIn : public GamesService, private Entity {
public:
    void Configure(bool withServerCode) override { givesCodes = withServerCode; }
    void SignIn(bool mayPrompt, std::function<void(bool)> callback) override;
    bool IsSignedIn() const override { return isSignedIn; }
    std::string UserId() const override { return isSignedIn ? userId : ""; }
    std::string UserName() const override { return isSignedIn ? userName : ""; }
    void GetServerCode(std::function<void(const std::string&)> callback) override;
    void ReportAchievement(const std::string& id, double percent,
                           std::function<void(bool)> callback) override;
    void ShowAchievements() override { isListShown = true; }
    void LoadFriends(std::function<void(const std::vector<Friend>&)> callback) override;

    // For the backend: whether this is the code given last. It is good for once.
    bool TakeCode(const std::string& text);

    std::string userId = "g-2000001", userName = "Sprinter";
    bool refusesSignIn = false;
    std::map<std::string, double> achievements; // percent by id
    bool isListShown = false;                   // of achievements, until the player closes it

private:
    bool isSignedIn = false, givesCodes = false;
    std::string code;
};
