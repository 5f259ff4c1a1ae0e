#pragma once

#include <string>
#include <utility>

#include "datafiles/model/text/text_item.h"
#include "platform/display/clock.h"
#include "screens/model/displayImage/image.h"
#include "utils/enum.h"

namespace model::diaryCharacters {

/// The side of the dialog window on which somebody speaks.
class CharacterAlign final : public Enum<CharacterAlign> {
public:
    static Constant LEFT, RIGHT;

    CharacterAlign(std::string name, double sign) : Enum(std::move(name)), sign_(sign) {}

    /// So far from the middle towards this side.
    double getX(double distance) const { return sign_ * distance; }

private:
    const double sign_;
};
inline CharacterAlign::Constant CharacterAlign::LEFT = define("left", -1);
inline CharacterAlign::Constant CharacterAlign::RIGHT = define("right", 1);
using ICharacterAlign = CharacterAlign;

/// One of the cast. There is one object for each, so two speakers are the same when they are equal.
class ICharacter : public virtual Object {
public:
    /// "fairy"
    virtual const std::string& id() const = 0;
    virtual Ref<text::ITextItem> name() const = 0;
    /// A figure moves by `clock`, and its states are its poses. It stands on its origin.
    virtual Ref<displayImage::IImage> getImage(const Ref<Clock>& clock) const = 0;
    virtual ICharacterAlign* characterAlign() const = 0;
};

/// Stands for one of the others, whom it chooses each time that it is asked. The container gives it
/// by the name that the cast has for it.
class IVirtualCharacterProvider : public ICharacter {};

}  // namespace model::diaryCharacters
