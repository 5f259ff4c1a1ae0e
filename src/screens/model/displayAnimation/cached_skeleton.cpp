#include "screens/model/displayAnimation/cached_skeleton.h"

#include <algorithm>
#include <cctype>

namespace model::displayAnimation {

class CachedSkeleton::Figure final : public Skeleton {
public:
    Figure(Ref<SkeletonData> data, Pool<Skeleton>* pool) : Skeleton(std::move(data)), pool_(pool) {}

    void beginAnew() { resetToDefaults(); }

    void dispose() override {
        if (disposed()) return;
        Skeleton::dispose();
        completed.removeAll();
        happened.removeAll();
        removeFromParent();
        if (pool_) pool_->push(this);
    }

private:
    Weak<Pool<Skeleton>> pool_;
};

CachedSkeleton::CachedSkeleton(Ref<IGameAssets> loader, Ref<ILogger> logger, std::string name,
                               Kind kind)
    : AssetsGroup(std::move(loader)),
      logger_(std::move(logger)),
      name_(std::move(name)),
      kind_(kind) {}

void CachedSkeleton::init() {
    const bool decor = kind_ == Kind::Decor;
    const auto add = [this](const AssetsResource& file, ResourceType* type, const char* alias) {
        addResource(file.type(type).withAlias(alias).asBackground().asOptional());
    };
    add(decor ? assets().decorAtlas(name_) : assets().characterAtlas(name_), ResourceType::IMAGE,
        "atlas");
    add(decor ? assets().decorAtlasData(name_) : assets().characterAtlasData(name_),
        ResourceType::RAW, "atlas_data");
    add(decor ? assets().decorSkeleton(name_) : assets().characterSkeleton(name_),
        ResourceType::RAW, "skeleton");
    start();
}

void CachedSkeleton::beforeComplete() {
    try {
        read();
    } catch (const std::exception& error) {
        logger_->warn("error loading {0} {1}", {name_, error.what()});
    }
    figures_ = make<Pool<Skeleton>>(
        0, LIMIT,
        [this]() -> Ref<Skeleton> {
            if (!data_) data_ = SkeletonData::missing(name_);
            return make<Figure>(data_, figures_.get());
        },
        [](const Ref<Skeleton>&) {});
    ready_->release();
}

void CachedSkeleton::read() {
    const auto text = [this](const char* alias) {
        const auto file = getResource<IRawResourceItem>(alias);
        const auto bytes = file ? file->rawData() : nullptr;
        if (!bytes) throw DataError(std::string("no ") + alias);
        return bytes;
    };
    const auto view = [](const std::shared_ptr<const Bytes>& bytes) {
        return std::string_view(reinterpret_cast<const char*>(bytes->data()), bytes->size());
    };
    const auto picture = getResource<IImageResource>("atlas");
    if (!picture || !picture->texture()) throw DataError("no atlas");
    const auto regions = text("atlas_data");
    const auto atlas = make<TextureAtlas>(picture->texture(), view(regions), name_);
    const auto data = make<SkeletonData>(view(text("skeleton")), atlas, name_);
    std::vector<std::string> names;
    for (const SkeletonData::Animation& each : data->animations()) {
        std::string name = each.name;
        std::ranges::transform(name, name.begin(), [](unsigned char c) { return std::tolower(c); });
        if (std::ranges::find(names, name) != names.end()) {
            throw DataError("Анимация " + name + " уже зарегистрированна");
        }
        names.push_back(name);
    }
    animations_ = std::move(names);
    data_ = data;
}

const std::string& CachedSkeleton::nameOfArtist(const std::string& animation) const {
    const auto found = std::ranges::find(animations_, animation);
    if (found == animations_.end()) return animation;
    return data_->animations()[static_cast<size_t>(found - animations_.begin())].name;
}

Ref<Skeleton> CachedSkeleton::create() {
    const Ref<Skeleton> figure = figures_->pop();
    dynamic_cast<Figure&>(*figure).beginAnew();
    return figure;
}

void CachedSkeleton::saturateTo(int size, Pool<Skeleton>::Scheduler scheduler) {
    // Stand-ins are made when they are needed, if ever.
    if (data_) figures_->saturateTo(size, std::move(scheduler));
}

}  // namespace model::displayAnimation
