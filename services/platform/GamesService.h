#pragma once
#include <functional>
#include <string>
#include <vector>

// The platform's own games service: a login that needs no password, and achievements shown beside other
// games'. Callbacks run on the main thread.
class GamesService {
public:
    struct Friend {
        std::string id, name;
    };

    virtual ~GamesService() = default;

    virtual void Configure(bool withServerCode) = 0;
    // Without the prompt it asks the player once at most. "Signed in" already holds when a success is told.
    virtual void SignIn(bool mayPrompt, std::function<void(bool success)> callback) = 0;
    virtual bool IsSignedIn() const = 0;
    virtual std::string UserId() const = 0;
    virtual std::string UserName() const = 0;
    // A new code for each call, by which the backend knows the player; empty when there is none. Secret.
    virtual void GetServerCode(std::function<void(const std::string& code)> callback) = 0;

    virtual void ReportAchievement(const std::string& id, double percent,
                                   std::function<void(bool)> callback) = 0;
    virtual void ShowAchievements() = 0;
    // Ten at most.
    virtual void LoadFriends(std::function<void(const std::vector<Friend>&)> callback) = 0;
};
