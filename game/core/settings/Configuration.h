#pragma once
#include "engine/core/Fields.h"

// Addresses and keys of the build, the same for every install: assets/configuration.json.
struct Configuration {
    struct BugReport {
        std::string form, playerNameField, playerIdField, buildField, logField;

        FIELDS(form, playerNameField, playerIdField, buildField, logField)
    };

    std::string encryptionPassPhrase, hashSalt, deleteAccountConfirmation;
    std::string webPage, socialPage, storePage;
    std::string accountSupport, transactionsSupport, otherSupport;
    BugReport bugReport;
    std::string profilePictureHost, gamesServiceRedirect;
    std::string socialLoginAppId, gamesServiceAppId, gamesServiceTestAchievement;
    std::string analyticsAppId, attributionKey, rewardedVideoKey;

    static const Configuration& Get();

    FIELDS(encryptionPassPhrase, hashSalt, deleteAccountConfirmation, webPage, socialPage, storePage,
           accountSupport, transactionsSupport, otherSupport, bugReport, profilePictureHost,
           gamesServiceRedirect, socialLoginAppId, gamesServiceAppId, gamesServiceTestAchievement,
           analyticsAppId, attributionKey, rewardedVideoKey)
};
