#pragma once

// Events that reach every live component that implements them, without subscription; see Broadcast.

class ILocalizationChanged {
public:
    virtual ~ILocalizationChanged() = default;
    virtual void OnLocalizationChanged() = 0;
};

class IAnnouncementsChanged {
public:
    virtual ~IAnnouncementsChanged() = default;
    virtual void OnAnnouncementsChanged() = 0;
};

class ITrackVariantChanged {
public:
    virtual ~ITrackVariantChanged() = default;
    virtual void OnTrackVariantChanged() = 0;
};

class IShowScannedCar {
public:
    virtual ~IShowScannedCar() = default;
    virtual void OnShowScannedCar(bool enable) = 0; // false: it covers all others; true: they are back
};

class IShowToolbox {
public:
    virtual ~IShowToolbox() = default;
    virtual void OnShowToolbox(bool enable) = 0; // the same
};
