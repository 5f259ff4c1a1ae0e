/*
 * Reads a region file and cuts a packed picture into named textures. Both constructors end in
 * read, which checks each element through a Region, converts pixels to design units and lets
 * Texture::part do the cutting. The results lie in a map sorted by name, on which the search by
 * prefix relies. Bad input throws a DataError that begins with the source, so no half-read atlas
 * comes into being.
 */
#include <charconv>

#include "platform/core/encoding/xml.h"
#include "platform/core/error.h"
#include "platform/display/texture.h"

namespace {

/// One region as its file describes it.
class Region {
public:
    // Keeps references only, so the element and the source must outlive it.
    Region(const XmlElement& element, const std::string& source)
        : element_(element), source_(source) {}

    // Never returns, which lets the callers use a value right after their check.
    [[noreturn]] void fail(const std::string& why) const {
        const std::string* name = element_.attribute("name");
        throw DataError(source_ + ": region " + (name ? *name : "without a name") + " " + why);
    }

    double number(std::string_view attribute) const {
        const std::string* text = element_.attribute(attribute);
        if (!text) fail("has no " + std::string(attribute));
        double value = 0;
        const char* end = text->data() + text->size();
        const auto read = std::from_chars(text->data(), end, value);
        // The number must fill the whole attribute, so "12px" fails, as does an empty text.
        // from_chars also accepts "inf" and "nan", hence the last test.
        if (read.ec != std::errc() || read.ptr != end || !std::isfinite(value)) {
            fail("has the " + std::string(attribute) + " \"" + *text + "\"");
        }
        return value;
    }
    double number(std::string_view attribute, double byDefault) const {
        // The default is only for an absent attribute; an unreadable one still fails.
        return element_.attribute(attribute) ? number(attribute) : byDefault;
    }

    const std::string& name() const {
        const std::string* name = element_.attribute("name");
        if (!name || name->empty()) fail("is of no use");
        return *name;
    }
    bool rotated() const {
        const std::string* rotated = element_.attribute("rotated");
        return rotated && *rotated == "true";
    }

private:
    const XmlElement& element_;
    const std::string& source_;
};

Ref<XmlElement> parseAtlas(std::string_view text, const std::string& source) {
    try {
        return XmlElement::parse(text);
    } catch (const DataError& error) {
        // The parser doesn't get to know the source, so it is put in front here.
        throw DataError(source + ": " + error.message());
    }
}

}  // namespace

TextureAtlas::TextureAtlas(Ref<Texture> picture, const XmlElement& regions,
                           const std::string& source)
    : picture_(std::move(picture)) {
    read(regions, source);
}

TextureAtlas::TextureAtlas(Ref<Texture> picture, std::string_view regions,
                           const std::string& source)
    : picture_(std::move(picture)) {
    const Ref<XmlElement> root = parseAtlas(regions, source);
    if (!root) throw DataError(source + ": the region file is empty");
    read(*root, source);
}

void TextureAtlas::read(const XmlElement& regions, const std::string& source) {
    if (regions.name != "TextureAtlas") throw DataError(source + ": not a region file");
    // The file counts in pixels, textures in design units.
    const double unit = 1 / picture_->scale();
    for (const Ref<XmlElement>& element : regions.all("SubTexture")) {
        const Region region(*element, source);
        const Rectangle place{region.number("x") * unit, region.number("y") * unit,
                              region.number("width") * unit, region.number("height") * unit};
        // The bounds are checked in design units, like the picture's size. An empty region passes,
        // and so does one that touches the edge.
        if (place.x < 0 || place.y < 0 || place.width < 0 || place.height < 0 ||
            place.right() > picture_->width() || place.bottom() > picture_->height()) {
            region.fail("lies outside of the picture");
        }
        const bool rotated = region.rotated();
        // The file gives the frame's corner as seen from the trimmed picture, so the sign is
        // turned: a frameX of -5 at scale 2 puts the picture 2.5 units into its frame. Without a
        // frame size the upright size counts, sides swapped if rotated; dividing by unit first
        // makes up for the multiplication that follows.
        const Rectangle frame{
            -region.number("frameX", 0) * unit, -region.number("frameY", 0) * unit,
            region.number("frameWidth", (rotated ? place.height : place.width) / unit) * unit,
            region.number("frameHeight", (rotated ? place.width : place.height) / unit) * unit};
        const Ref<Texture> texture = Texture::part(picture_, place, &frame, rotated);
        texture->name_ = region.name();
        // When a name occurs twice, the later region replaces the earlier one.
        textures_[texture->name_] = texture;
    }
}

Ref<Texture> TextureAtlas::texture(const std::string& name) const {
    const auto found = textures_.find(name);
    return found == textures_.end() ? nullptr : found->second;
}

std::vector<Ref<Texture>> TextureAtlas::textures(const std::string& prefix) const {
    std::vector<Ref<Texture>> found;
    // Names with the same prefix are neighbours in the map, so the loop can stop at the first that
    // differs. An empty prefix gives them all.
    for (auto each = textures_.lower_bound(prefix);
         each != textures_.end() && each->first.starts_with(prefix); ++each) {
        found.push_back(each->second);
    }
    return found;
}

std::vector<std::string> TextureAtlas::names(const std::string& prefix) const {
    std::vector<std::string> found;
    // Each texture carries the name that is its key, as read sets both.
    for (const Ref<Texture>& each : textures(prefix)) found.push_back(each->name());
    return found;
}
