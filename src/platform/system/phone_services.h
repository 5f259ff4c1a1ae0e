#pragma once

#include <string>

#include "platform/core/signal.h"
#include "platform/core/value.h"

// What a phone's own software does for a game, beside its store (`StoreBilling`) and its social
// network (`SocialNetwork`). A build for phones maps each of them. None is there on a desktop.

enum class PhoneKind { ANDROID, IOS, OTHER };

/// Shows messages at set times, also while the game is closed.
class PhoneNotifications : public virtual Object {
public:
    struct Message {
        int id = 0;
        /// Milliseconds since 1970, UTC.
        double dueMs = 0;
        std::string title;
        std::string text;
        /// Android sorts messages by channels, which have to be registered.
        std::string channel;
    };

    /// Has to be done first.
    virtual void initialize() = 0;
    virtual PhoneKind phone() const = 0;
    virtual void registerChannel(const std::string& id, const std::string& name,
                                 const std::string& description) = 0;
    /// Replaces one of the same id.
    virtual void schedule(const Message& message) = 0;
    virtual void cancelAll() = 0;
};

/// Lets a server send messages to this phone, by a token that the phone's maker gives out.
class PushMessaging : public virtual Object {
public:
    /// Has to be done first. False when the phone can't.
    virtual bool initialize() = 0;
    virtual PhoneKind phone() const = 0;
    /// On Android: what keeps its services from working at the moment; empty when nothing does.
    virtual std::string whyUnavailable() const = 0;

    virtual void startMessaging() = 0;
    /// The token is a secret. It is empty until the phone has got one.
    virtual std::string token() const = 0;
    Signal<const std::string&> tokenRefreshed;
};

/// Finds out which advertisement brought the player here.
class InstallAttribution : public virtual Object {
public:
    enum class Outcome {
        CONVERSION_DATA_LOADED,
        CONVERSION_DATA_FAILED,
        APP_OPEN_ATTRIBUTION,
        ATTRIBUTION_FAILED,
        PURCHASE_VALIDATED,
        PURCHASE_VALIDATION_FAILED,
    };

    /// Has to be done first. The key is a secret.
    virtual void start(const std::string& developerKey, const std::string& applicationId) = 0;
    virtual void setDebug(bool debug) = 0;
    virtual void reportLaunch() = 0;
    virtual void sendDeepLinkData() = 0;
    virtual void registerConversionListener() = 0;
    virtual void registerValidationListener() = 0;

    virtual void setCustomerUserId(const std::string& id) = 0;
    virtual void requestConversionData() = 0;
    /// `values` is JSON.
    virtual void reportEvent(const std::string& name, const std::string& values) = 0;

    /// Each with a text, which is JSON when all went well.
    Signal<Outcome, const std::string&> outcome;
};

/// The log that a social network keeps of what players do in an application.
class AppEventLog : public virtual Object {
public:
    /// The value of an event that has none.
    static constexpr double NO_VALUE = -1;

    virtual PhoneKind phone() const = 0;
    virtual void logEvent(const std::string& name, double valueToSum,
                          const ValueRecord& parameters) = 0;
};
