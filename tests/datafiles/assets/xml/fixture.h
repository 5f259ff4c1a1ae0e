#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <utility>

#include "datafiles/assets/xml/asset_environment.h"
#include "datafiles/assets/xml/platform_connection_type.h"

namespace assets {

/// A root for records, as the game has it on an iOS device.
class DataFileTest : public testing::Test {
protected:
    DataFileTest() {
        injector_->map<PlatformConnectionType>().toValue(PlatformConnectionType::IOS);
    }

    /// Reads an element with these children. Its document lives as long as the test.
    template <class Made, class... More>
    Ref<Made> read(const std::string& children, More&&... more) {
        documents_.push_back(
            XmlElement::parse("<root xmlns:d='urn:pomki:data'>" + children + "</root>"));
        return make<Made>(*root_, *documents_.back(), std::forward<More>(more)...);
    }

    static std::string messageOf(const std::function<void()>& call) {
        try {
            call();
        } catch (const std::exception& error) {
            return error.what();
        }
        return "no error";
    }

    Ref<Injector> injector_ = make<Injector>();
    Ref<AssetEnvironmentRoot> root_ = make<AssetEnvironmentRoot>(*injector_);
    std::vector<Ref<XmlElement>> documents_;
};

}  // namespace assets
