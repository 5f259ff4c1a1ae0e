#pragma once

#include <string>
#include <utility>

#include "datafiles/assets/xml/asset_environment.h"
#include "platform/core/injector.h"
#include "utils/workflow/finally.h"

namespace model {

/// Makes something of a file when it is first asked for. Files may refer to each other in any
/// order, but not in a circle.
template <class Parser>
class ParserProvider : public IProvider {
public:
    Ref<Object> apply(const Inject&) final {
        if (parser_) return parser_;
        if (std::exchange(reading_, true)) throw DataError(file_ + " is needed to read itself");
        const Finally finish([this] { reading_ = false; });
        parser_ = read(file_);
        return parser_;
    }
    void dispose() override { parser_ = nullptr; }

protected:
    /// `file` is its name in errors.
    explicit ParserProvider(std::string file) : file_(std::move(file)) {}

    virtual Ref<Parser> read(const std::string& file) = 0;

private:
    const std::string file_;
    bool reading_ = false;
    Ref<Parser> parser_;
};

/// The records of a data file. The document is let go once they are read.
template <class Parser>
class AssetStoragePovider final : public ParserProvider<Parser> {
public:
    AssetStoragePovider(Ref<assets::AssetEnvironmentRoot> root, std::string file,
                        Ref<XmlElement> document)
        : ParserProvider<Parser>(std::move(file)),
          root_(std::move(root)),
          document_(std::move(document)) {}

protected:
    Ref<Parser> read(const std::string& file) override {
        const Ref<Parser> parser = root_->read<Parser>(file, *document_);
        document_ = nullptr;
        return parser;
    }

private:
    Ref<assets::AssetEnvironmentRoot> root_;
    Ref<XmlElement> document_;
};

/// The same for a JSON file.
template <class Parser>
class JSJONAssetStorageProvider final : public ParserProvider<Parser> {
public:
    JSJONAssetStorageProvider(std::string file, Value json)
        : ParserProvider<Parser>(std::move(file)), json_(std::move(json)) {}

protected:
    Ref<Parser> read(const std::string& file) override {
        try {
            return make<Parser>(std::exchange(json_, {}));
        } catch (const std::exception& error) {
            throw DataError(file + ": " + error.what());
        }
    }

private:
    Value json_;
};

}  // namespace model
