// Makes the game's pictures of the drawings under art/:
//   pictures atlas FOLDER NAME OUT      an atlas with its regions and a contact sheet
//   pictures images FOLDER OUT          one file for each drawing, and a contact sheet
//   pictures skeletons FOLDER NAME OUT  the skeletons of a folder and the atlas that they share
//   pictures skins FOLDER 'NAME_{VARIABLE}' VARIABLE='VALUE…' [VARIABLE=VALUE…] OUT
//                                       the same for a family, with an atlas for each value
//   pictures decor DRAWING OUT          the skeleton of one thing, its atlas, and its card's picture
//   pictures skeletonMap FOLDER OUT     which skeleton finds its pictures in which atlas
//   pictures atlasList FILE ATLAS.xml…  what each of these atlases holds
//   pictures sheet FILE PICTURE.png…    a contact sheet of finished pictures
//   pictures look FOLDER FILE [options] a sheet to judge drawings by; see usage()
//   pictures scene OUT PLACES FILE      puts finished pictures together as a list says:
//                                       "size W H", then "NAME X Y [TURN [SCALE]]" by their middles

#include <malloc.h>

#include <atomic>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <fstream>
#include <iostream>
#include <list>
#include <map>
#include <mutex>
#include <numbers>
#include <span>
#include <sstream>
#include <stdexcept>
#include <string>
#include <thread>

#include "atlas.h"
#include "drawing.h"
#include "sheet.h"
#include "skeleton.h"

namespace fs = std::filesystem;

namespace {

[[noreturn]] void usage() {
    std::cerr
        << "pictures atlas FOLDER NAME OUT\n"
           "pictures images FOLDER OUT\n"
           "pictures look FOLDER|DRAWING FILE.png [--only TEXT] [--scale N] [--width N] [--grey]"
           " [--bare] [--with VARIABLE=VALUE]\n"
           "pictures scene OUT PLACES FILE.png\n";
    std::exit(2);
}

/// Parts lie in art/parts, above whatever folder is being drawn.
art::Parts partsFor(fs::path folder) {
    for (folder = fs::absolute(folder); folder.has_relative_path(); folder = folder.parent_path()) {
        if (fs::exists(folder / "parts")) return art::Parts(folder / "parts");
    }
    throw std::runtime_error("no folder 'parts' above the drawings");
}

/// Pictures are independent of each other, so every core takes the next one.
std::vector<art::Surface> renderAll(const std::vector<art::Picture>& pictures, double scale = 1) {
    std::vector<art::Surface> surfaces(pictures.size());
    std::atomic<std::size_t> next = 0;
    std::exception_ptr failure;
    std::mutex failureLock;
    const auto work = [&] {
        for (std::size_t i; (i = next++) < pictures.size();) {
            try {
                surfaces[i] = art::render(pictures[i].svg, pictures[i].source.string(), scale);
            } catch (...) {
                const std::lock_guard lock(failureLock);
                failure = std::current_exception();
            }
        }
    };
    {
        std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()));
        for (auto& worker : workers) worker = std::jthread(work);
    }
    if (failure) std::rethrow_exception(failure);
    return surfaces;
}

std::vector<art::Picture> readAll(const fs::path& folder, const art::Parts& parts,
                                  const art::Variables& only = {}) {
    std::vector<art::Picture> pictures;
    std::map<std::string, fs::path> sources;
    const auto files =
        fs::is_directory(folder) ? art::drawingsIn(folder) : std::vector<fs::path>{folder};
    for (const auto& file : files) {
        for (auto& picture : art::readDrawing(file, parts, only)) {
            const auto [other, isNew] = sources.try_emplace(picture.name, file);
            if (!isNew) {
                throw std::runtime_error("two drawings for " + picture.name + ": " +
                                         other->second.string() + ", " + file.string());
            }
            pictures.push_back(std::move(picture));
        }
    }
    return pictures;
}

/// Contact sheets lie beside the game's folder, not in it. Gives the file that was written.
fs::path saveSheet(const std::vector<art::SheetEntry>& entries, int largest, const fs::path& out,
                   const std::string& name) {
    art::SheetStyle style;
    style.largest = largest;
    const auto file = out.parent_path() / "sheets" / (name + ".png");
    art::contactSheet(entries, style).save(file);
    return file;
}

/// Tells the build which parts a file was made of, so that it is made anew when they change.
/// The list lies beside the file's sheet.
void writeDependencies(fs::path sheet, const fs::path& made, const art::Parts& parts) {
    std::ofstream out(sheet.replace_extension(".d"));
    out << made.string() << ":";
    for (const auto& file : parts.used()) out << " " << file.string();
    out << "\n";
}

void makeAtlas(const fs::path& folder, const std::string& name, const fs::path& out) {
    const auto parts = partsFor(folder);
    const auto pictures = readAll(folder, parts);
    const auto surfaces = renderAll(pictures);
    std::vector<art::Region> regions;
    std::vector<art::SheetEntry> entries;
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        regions.push_back({pictures[i].name, surfaces[i], art::visiblePart(surfaces[i])});
        entries.push_back({pictures[i].name, surfaces[i]});
    }
    const auto atlas = art::pack(regions);
    const auto file = out / "images_rgba" / (name + "_x1.png");
    atlas.save(file);
    art::writeRegions(regions, name + "_x1.png", out / "images_rgba" / (name + "_x1.xml"));
    writeDependencies(saveSheet(entries, 320, out, name), file, parts);
}

void makeImages(const fs::path& folder, const fs::path& out) {
    const auto parts = partsFor(folder);
    const auto pictures = readAll(folder, parts);
    const auto surfaces = renderAll(pictures);
    std::vector<art::SheetEntry> entries;
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        const auto place = fs::relative(pictures[i].source, folder).parent_path();
        surfaces[i].save(out / "images/1x" / place / (pictures[i].name + ".png"));
        entries.push_back({pictures[i].name, surfaces[i]});
    }
    const auto sheet = saveSheet(entries, 320, out, "images");
    writeDependencies(sheet, sheet, parts);
}

/// Some moments of each animation, side by side.
void addFilmStrips(const art::Skeleton& skeleton, std::vector<art::SheetEntry>& entries) {
    constexpr int kMoments = 10;
    for (const auto& animation : skeleton.animations) {
        for (int i = 0; i < kMoments; ++i) {
            const double time = animation.duration * i / (kMoments - 1);
            entries.push_back({skeleton.name.substr(skeleton.name.find('_') + 1) + " " +
                                   animation.name + " " + std::to_string(time).substr(0, 4),
                               art::pose(skeleton, animation, time)});
        }
    }
}

/// "colour=blue form=wing"
art::Variables variables(int count, char** arguments) {
    art::Variables given;
    for (const std::string one : std::span(arguments, static_cast<std::size_t>(count))) {
        const auto sign = one.find('=');
        if (sign == one.npos) usage();
        given[one.substr(0, sign)] = one.substr(sign + 1);
    }
    return given;
}

/// Skeletons, and one atlas of all their pictures, in a folder of the game. Gives the atlas.
fs::path saveSkeletons(const std::vector<art::Skeleton>& skeletons, const std::string& name,
                       const fs::path& folder) {
    std::vector<art::Region> regions;
    fs::create_directories(folder);
    for (const auto& skeleton : skeletons) {
        std::ofstream(folder / (skeleton.name + ".json")) << art::toJson(skeleton);
        for (const auto& slot : skeleton.slots) {
            for (const auto& part : slot.parts) {
                regions.push_back({art::regionName(skeleton, slot, part),
                                   part.picture,
                                   {0, 0, part.picture.width(), part.picture.height()}});
            }
        }
    }
    const auto atlas = art::pack(regions);
    const auto file = folder / "1x" / (name + ".png");
    atlas.save(file);
    art::writeRegions(regions, name + ".png", folder / "1x" / (name + ".atlas"));
    return file;
}

/// `only` chooses from a family.
void makeSkeletons(const fs::path& folder, const std::string& name, const fs::path& out,
                   const art::Variables& only = {}) {
    const auto parts = partsFor(folder);
    std::vector<art::Skeleton> skeletons;
    std::vector<art::SheetEntry> entries;
    for (const auto& drawing : readAll(folder, parts, only)) {
        const art::Skeleton& skeleton = skeletons.emplace_back(art::readSkeleton(drawing));
        entries.push_back({skeleton.name, art::pose(skeleton, skeleton.animations.front(), 0)});
    }
    const auto file = saveSkeletons(skeletons, name, out / "character");
    writeDependencies(saveSheet(entries, 180, out, name), file, parts);
}

void makeSkins(const fs::path& folder, const std::string& pattern, const art::Variables& given,
               const fs::path& out) {
    const auto brace = pattern.find('{');
    const std::string skin = pattern.substr(brace + 1, pattern.find('}') - brace - 1);
    std::istringstream values(given.at(skin));
    for (std::string value; values >> value;) {
        art::Variables only = given;
        only[skin] = value;
        makeSkeletons(folder, art::fillIn(pattern, only), out, only);
    }
}

/// How the thing looks on its card in the store: as its first motion begins, and no larger than
/// that.
art::Surface cardPicture(const art::Skeleton& skeleton) {
    constexpr double kLargest = 400;
    constexpr double kCloser = 1.6;  // for small things: more would show the pixels
    const auto whole = art::pose(skeleton, skeleton.animations.at(0), 0);
    const auto seen = art::crop(whole, art::visiblePart(whole));
    const double scale = std::min(kCloser, kLargest / std::max(seen.width(), seen.height()));
    art::Surface card(static_cast<int>(std::ceil(seen.width() * scale)),
                      static_cast<int>(std::ceil(seen.height() * scale)));
    const art::Pen pen(card);
    cairo_scale(pen, scale, scale);
    cairo_set_source_surface(pen, seen.cairo(), 0, 0);
    cairo_pattern_set_filter(cairo_get_source(pen), CAIRO_FILTER_BEST);
    cairo_paint(pen);
    return card;
}

/// A thing of the player's home is a file with an atlas of its own: only what stands somewhere is
/// in memory.
void makeDecor(const fs::path& drawing, const fs::path& out) {
    const auto parts = partsFor(drawing);
    const auto drawings = readAll(drawing, parts, {});
    const std::string name = drawing.stem();
    if (drawings.size() != 1 || drawings[0].name != name) {
        throw std::runtime_error(drawing.string() + " must draw one thing of its own name");
    }
    const auto skeleton = art::readSkeleton(drawings[0]);
    const auto file = saveSkeletons({skeleton}, name, out / "decor");
    const auto card = cardPicture(skeleton);
    card.save(out / "images/1x" / (name + ".png"));
    writeDependencies(saveSheet({{name, card}}, 180, out, "decor/" + name), file, parts);
}

void makeSheet(const fs::path& file, int count, char** pictures) {
    std::vector<art::SheetEntry> entries;
    for (int i = 0; i < count; ++i) {
        entries.push_back({fs::path(pictures[i]).stem(), art::Surface::load(pictures[i])});
    }
    art::SheetStyle style;
    style.largest = 260;
    art::contactSheet(entries, style).save(file);
}

void makeSkeletonMap(const fs::path& folder, const fs::path& out) {
    const auto parts = partsFor(folder);
    pugi::xml_document document;
    auto root = document.append_child("AtlasMap");
    std::map<std::string, std::string> atlases;
    for (const auto& file : art::drawingsIn(folder)) {
        for (const auto& drawing : art::readDrawing(file, parts)) {
            atlases[drawing.name] = fs::relative(file, folder).begin()->string();
        }
    }
    for (const auto& [name, atlas] : atlases) {
        auto item = root.append_child("item");
        item.append_attribute("name") = name.c_str();
        item.append_child("atlasGroup").text() = atlas.c_str();
    }
    fs::create_directories(out / "character");
    if (!document.save_file((out / "character/atlasMap.xml").c_str(), "  ")) {
        throw std::runtime_error("cannot write the skeletons' atlas map");
    }
}

/// Says for the game what each atlas holds.
void makeAtlasList(const fs::path& file, int count, char** atlases) {
    pugi::xml_document document;
    auto root = document.append_child("atlases");
    for (int i = 0; i < count; ++i) {
        const std::string stem = fs::path(atlases[i]).stem();
        pugi::xml_document atlas;
        if (!atlas.load_file(atlases[i])) throw std::runtime_error("cannot read " + stem);
        auto group = root.append_child("group");
        group.append_attribute("name") = stem.substr(0, stem.rfind("_x")).c_str();
        for (const auto& region : atlas.document_element()) {
            group.append_child("texture").text() = region.attribute("name").value();
        }
    }
    fs::create_directories(file.parent_path());
    if (!document.save_file(file.c_str(), "  ")) throw std::runtime_error("cannot write the list");
}

void look(const fs::path& folder, const fs::path& file, int count, char** options) {
    art::SheetStyle style;
    std::string only;
    art::Variables with;
    for (int i = 0; i < count; ++i) {
        const std::string option = options[i];
        if (option == "--grey") {
            style.grey = true;
        } else if (option == "--bare") {
            style.names = false;
        } else if (i + 1 == count) {
            usage();
        } else if (option == "--only") {
            only = options[++i];
        } else if (option == "--with") {
            with.merge(variables(1, options + ++i));
        } else if (option == "--scale") {
            style.scale = std::atof(options[++i]);
        } else if (option == "--width") {
            style.width = std::atoi(options[++i]);
        } else {
            usage();
        }
    }
    auto pictures = readAll(folder, partsFor(folder), with);
    if (!pictures.empty() && pictures[0].svg.find("<animation ") != std::string::npos) {
        std::vector<art::SheetEntry> strips;
        for (const auto& picture : pictures) addFilmStrips(art::readSkeleton(picture), strips);
        std::erase_if(
            strips, [&](const auto& strip) { return strip.name.find(only) == std::string::npos; });
        art::contactSheet(strips, style).save(file);
        return;
    }
    std::erase_if(pictures, [&](const auto& picture) {
        return picture.name.find(only) == std::string::npos;
    });
    const double closer = std::max(1.0, style.scale);
    style.scale /= closer;
    const auto surfaces = renderAll(pictures, closer);
    std::vector<art::SheetEntry> entries;
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        entries.push_back({pictures[i].name, surfaces[i]});
    }
    art::contactSheet(entries, style).save(file);
}

/// Takes the pictures out of the atlases, as the game does.
void scene(const fs::path& out, const fs::path& places, const fs::path& file) {
    struct Source {
        art::Surface atlas;
        pugi::xml_node region;
    };
    std::list<pugi::xml_document> documents;
    std::map<std::string, Source> sources;
    for (const auto& entry : fs::directory_iterator(out / "images_rgba")) {
        if (entry.path().extension() != ".xml") continue;
        auto& document = documents.emplace_back();
        document.load_file(entry.path().c_str());
        const auto atlas = art::Surface::load(fs::path(entry.path()).replace_extension(".png"));
        for (const auto& region : document.document_element()) {
            sources[region.attribute("name").value()] = {atlas, region};
        }
    }
    std::ifstream list(places);
    art::Surface surface(1, 1);
    for (std::string line; std::getline(list, line);) {
        std::istringstream words(line);
        std::string name;
        double x = 0, y = 0, turn = 0, scale = 1;
        words >> name >> x >> y;
        if (words >> turn) words >> scale;
        if (name.empty() || name == "#") continue;
        if (name == "size") {
            surface = art::Surface(static_cast<int>(x), static_cast<int>(y));
            continue;
        }
        const auto found = sources.find(name);
        if (found == sources.end()) throw std::runtime_error("no picture " + name);
        const auto number = [&](const char* key) {
            return found->second.region.attribute(key).as_double();
        };
        const art::Pen pen(surface);
        cairo_translate(pen, x, y);
        cairo_rotate(pen, turn * std::numbers::pi / 180);
        cairo_scale(pen, scale, scale);
        cairo_translate(pen, -number("frameWidth") / 2 - number("frameX"),
                        -number("frameHeight") / 2 - number("frameY"));
        cairo_rectangle(pen, 0, 0, number("width"), number("height"));
        cairo_clip(pen);
        cairo_set_source_surface(pen, found->second.atlas.cairo(), -number("x"), -number("y"));
        cairo_paint(pen);
    }
    surface.save(file);
}

}  // namespace

/// Builds with sanitizers ask this: the font library keeps a few names until the end.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libfontconfig";
}

int main(int count, char** arguments) try {
    // Every filter takes and gives back some megabytes: without this each goes through the kernel.
    mallopt(M_MMAP_THRESHOLD, 1 << 30);
    mallopt(M_TRIM_THRESHOLD, 1 << 30);
    const std::string command = count > 1 ? arguments[1] : "";
    if (command == "atlas" && count == 5) {
        makeAtlas(arguments[2], arguments[3], arguments[4]);
    } else if (command == "images" && count == 4) {
        makeImages(arguments[2], arguments[3]);
    } else if (command == "skeletons" && count == 5) {
        makeSkeletons(arguments[2], arguments[3], arguments[4]);
    } else if (command == "skins" && count > 5) {
        makeSkins(arguments[2], arguments[3], variables(count - 5, arguments + 4),
                  arguments[count - 1]);
    } else if (command == "decor" && count == 4) {
        makeDecor(arguments[2], arguments[3]);
    } else if (command == "sheet" && count >= 4) {
        makeSheet(arguments[2], count - 3, arguments + 3);
    } else if (command == "skeletonMap" && count == 4) {
        makeSkeletonMap(arguments[2], arguments[3]);
    } else if (command == "atlasList" && count >= 4) {
        makeAtlasList(arguments[2], count - 3, arguments + 3);
    } else if (command == "look" && count >= 4) {
        look(arguments[2], arguments[3], count - 4, arguments + 4);
    } else if (command == "scene" && count == 5) {
        scene(arguments[2], arguments[3], arguments[4]);
    } else {
        usage();
    }
    return 0;
} catch (const std::exception& error) {
    std::cerr << "pictures: " << error.what() << "\n";
    return 1;
}
