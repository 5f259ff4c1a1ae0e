#pragma once

#include <string>
#include <utility>
#include <vector>

#include "platform/core/encoding/xml.h"
#include "platform/core/injector.h"
#include "platform/core/logger.h"
#include "utils/package.h"

namespace assets {

class AssetEnvironmentRoot;
using AssetEnvironment = AssetEnvironmentRoot;

/// Anything that parsed records hang from: a record, a list of records, the root of all files.
class IAssetsContainer : public virtual Object {
public:
    virtual AssetEnvironment& env() const = 0;

    /// The nearest record or list of that class that this one lies in, or null. While this record
    /// is constructed, the outer one has read only the members that stand before it.
    template <class Container>
    Container* enclosing() const {
        for (IAssetsContainer* each = above_.get(); each; each = each->above_.get()) {
            if (auto* found = dynamic_cast<Container*>(each)) return found;
        }
        return nullptr;
    }

protected:
    explicit IAssetsContainer(IAssetsContainer* above = nullptr) : above_(above) {}

private:
    Weak<IAssetsContainer> above_;
};

/// Where all records hang from in the end. It brings them the game's services and its log.
class AssetEnvironmentRoot final : public IAssetsContainer, public ILogger {
public:
    explicit AssetEnvironmentRoot(Injector& injector) : injector_(injector) {}
    explicit AssetEnvironmentRoot(Inject in) : injector_(in.injector()) {}

    AssetEnvironment& env() const override { return const_cast<AssetEnvironmentRoot&>(*this); }
    Injector& injector() const { return injector_; }

    /// Reads a whole file as one record or list. Whatever fails on the way becomes a `DataError`
    /// that names the file and the element:
    ///
    ///     const auto level = root.read<LevelAsset>("levels/12.xml", *document, sequence, id);
    template <class Made, class... More>
    Ref<Made> read(const std::string& file, XmlElement& document, More&&... more) {
        failedIn_.clear();
        try {
            return make<Made>(*this, document, std::forward<More>(more)...);
        } catch (const std::exception& error) {
            throw DataError(placeOfFailure(file) + error.what());
        }
    }
    /// Called for each element that an error leaves on its way out, the innermost first.
    void failedIn(const XmlElement& parent, const XmlElement& child);

    /// Goes to the game's log, if there is one.
    void log(LogLevel level, const Value& message, const Args& args) override;

private:
    /// The file and the elements that the error has left, for its message. Forgets the elements: a
    /// file that needed this one tells of its own.
    std::string placeOfFailure(const std::string& file);

    Injector& injector_;
    std::vector<std::string> failedIn_;
};

/// Whether the element is meant for the running platform. It may name some in a child `platform` of
/// the data files' own namespace: "android", "ios|desktop", "*".
bool filterAsset(const XmlElement& element, AssetEnvironment& env);

}  // namespace assets
