/*
 * Replaces the services of a phone with objects that record calls and give prepared answers.
 * mapTo() puts them into the injector, and a test then reads the same objects through the members
 * of FakePhone. Notifications, push messages and the event log share its kind of phone, so
 * changing that one field changes all their answers.
 */
#pragma once

#include <map>
#include <string>
#include <vector>

#include "platform/core/encoding/json.h"
#include "platform/core/injector.h"
#include "platform/system/phone_services.h"

/// The software of a phone that nobody holds. It notes what the game asks of it; a test answers.
struct FakePhone final : public virtual Object {
    using Lines = std::vector<std::string>;

    class Notifications final : public PhoneNotifications {
    public:
        explicit Notifications(FakePhone& phone) : phone_(phone) {}
        void initialize() override { initialized = true; }
        PhoneKind phone() const override { return phone_.kind; }
        void registerChannel(const std::string& id, const std::string&,
                             const std::string&) override {
            channel = id;
        }
        // A message with the same id replaces the one scheduled before.
        void schedule(const Message& message) override { scheduled[message.id] = message; }
        void cancelAll() override { scheduled.clear(); }

        bool initialized = false;
        std::string channel;
        std::map<int, Message> scheduled;

    private:
        // A plain reference, since the phone already owns this object and a counted one back would
        // keep both alive for good. The phone has to outlive its services.
        FakePhone& phone_;
    };

    class Push final : public PushMessaging {
    public:
        explicit Push(FakePhone& phone) : phone_(phone) {}
        bool initialize() override { return works; }
        PhoneKind phone() const override { return phone_.kind; }
        std::string whyUnavailable() const override { return obstacle; }
        void startMessaging() override { ++starts; }
        std::string token() const override { return currentToken; }

        // A test sets this to false for a phone without push messages, and puts the reason it
        // wants reported into the obstacle.
        bool works = true;
        std::string obstacle;
        std::string currentToken = "push-token";
        int starts = 0;

    private:
        FakePhone& phone_;
    };

    class Attribution final : public InstallAttribution {
    public:
        void start(const std::string& key, const std::string&) override {
            // Only the length of the key is noted, so a key of 22 characters gives "start 22" and
            // its text stays out of the record.
            note("start " + std::to_string(key.size()));
        }
        void setDebug(bool debug) override { note(debug ? "debug" : "release"); }
        void reportLaunch() override { note("launch"); }
        void sendDeepLinkData() override { note("deep links"); }
        void registerConversionListener() override { note("conversion"); }
        void registerValidationListener() override { note("validation"); }
        void setCustomerUserId(const std::string& id) override { note("user " + id); }
        void requestConversionData() override { note("data?"); }
        void reportEvent(const std::string& name, const std::string& values) override {
            note(name + " " + values);
        }

        // All calls go into one list in the order they came, so a test can check the last one or
        // their sequence.
        Lines calls;

    private:
        void note(const std::string& call) { calls.push_back(call); }
    };

    class Events final : public AppEventLog {
    public:
        explicit Events(FakePhone& phone) : phone_(phone) {}
        PhoneKind phone() const override { return phone_.kind; }
        void logEvent(const std::string& name, double value,
                      const ValueRecord& parameters) override {
            // The parameters come by reference, so their fields are copied into a record of its
            // own for toJson.
            const auto fields = make<ValueRecord>(parameters.fields());
            // A line has the name, the number and the parameters as JSON, with a space between
            // them, so a test can look for the name at its start.
            told.push_back(name + " " + numberToText(value) + " " + toJson(fields));
        }

        Lines told;

    private:
        FakePhone& phone_;
    };

    /// Before the game starts.
    void mapTo(Injector& injector) {
        injector.map<PhoneNotifications>().toValue(notifications);
        injector.map<PushMessaging>().toValue(push);
        injector.map<InstallAttribution>().toValue(attribution);
        injector.map<AppEventLog>().toValue(events);
    }

    // Read anew at each question, so a test may still change it after the services were made.
    PhoneKind kind = PhoneKind::ANDROID;
    // The services get the phone while it is still being built, so their constructors may only
    // keep the reference.
    const Ref<Notifications> notifications = make<Notifications>(*this);
    const Ref<Push> push = make<Push>(*this);
    const Ref<Attribution> attribution = make<Attribution>();
    const Ref<Events> events = make<Events>(*this);
};
