// Makes the game's pictures of the drawings under art/:
//   pictures atlas FOLDER NAME OUT      an atlas with its regions and a contact sheet
//   pictures images FOLDER OUT          one file for each drawing
//   pictures look FOLDER FILE [options] a sheet to judge drawings by; see usage()

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <fstream>
#include <iostream>
#include <map>
#include <stdexcept>
#include <string>
#include <thread>

#include "atlas.h"
#include "drawing.h"
#include "sheet.h"

namespace fs = std::filesystem;

namespace {

[[noreturn]] void usage() {
    std::cerr << "pictures atlas FOLDER NAME OUT\n"
                 "pictures images FOLDER OUT\n"
                 "pictures look FOLDER|DRAWING FILE.png [--only TEXT] [--scale N] [--width N] [--grey]"
                 " [--bare]\n";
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

std::vector<art::Picture> readAll(const fs::path& folder, const art::Parts& parts) {
    std::vector<art::Picture> pictures;
    std::map<std::string, fs::path> sources;
    const auto files =
        fs::is_directory(folder) ? art::drawingsIn(folder) : std::vector<fs::path>{folder};
    for (const auto& file : files) {
        for (auto& picture : art::readDrawing(file, parts)) {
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

void makeAtlas(const fs::path& folder, const std::string& name, const fs::path& out) {
    const auto pictures = readAll(folder, partsFor(folder));
    const auto surfaces = renderAll(pictures);
    std::vector<art::Region> regions;
    std::vector<art::SheetEntry> entries;
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        regions.push_back({pictures[i].name, surfaces[i], art::visiblePart(surfaces[i])});
        entries.push_back({pictures[i].name, surfaces[i]});
    }
    const auto atlas = art::pack(regions);
    atlas.save(out / "images_rgba" / (name + "_x1.png"));
    art::writeRegions(regions, name + "_x1.png", out / "images_rgba" / (name + "_x1.xml"));
    art::SheetStyle style;
    style.largest = 320;
    art::contactSheet(entries, style).save(out.parent_path() / "sheets" / (name + ".png"));
}

void makeImages(const fs::path& folder, const fs::path& out) {
    const auto parts = partsFor(folder);
    for (const auto& file : art::drawingsIn(folder)) {
        const auto pictures = art::readDrawing(file, parts);
        const auto surfaces = renderAll(pictures);
        const auto place = out / "images/1x" / fs::relative(file, folder).parent_path();
        for (std::size_t i = 0; i < pictures.size(); ++i) {
            surfaces[i].save(place / (pictures[i].name + ".png"));
        }
    }
}

void look(const fs::path& folder, const fs::path& file, int count, char** options) {
    art::SheetStyle style;
    std::string only;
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
        } else if (option == "--scale") {
            style.scale = std::atof(options[++i]);
        } else if (option == "--width") {
            style.width = std::atoi(options[++i]);
        } else {
            usage();
        }
    }
    auto pictures = readAll(folder, partsFor(folder));
    std::erase_if(pictures,
                  [&](const auto& picture) { return picture.name.find(only) == std::string::npos; });
    const double closer = std::max(1.0, style.scale);
    style.scale /= closer;
    const auto surfaces = renderAll(pictures, closer);
    std::vector<art::SheetEntry> entries;
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        entries.push_back({pictures[i].name, surfaces[i]});
    }
    art::contactSheet(entries, style).save(file);
}

}  // namespace

int main(int count, char** arguments) try {
    const std::string command = count > 1 ? arguments[1] : "";
    if (command == "atlas" && count == 5) {
        makeAtlas(arguments[2], arguments[3], arguments[4]);
    } else if (command == "images" && count == 4) {
        makeImages(arguments[2], arguments[3]);
    } else if (command == "look" && count >= 4) {
        look(arguments[2], arguments[3], count - 4, arguments + 4);
    } else {
        usage();
    }
    return 0;
} catch (const std::exception& error) {
    std::cerr << "pictures: " << error.what() << "\n";
    return 1;
}
