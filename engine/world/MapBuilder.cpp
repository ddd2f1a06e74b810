// Builds a Map from its files.
#include <algorithm>
#include <optional>

#include "engine/core/FileIOManager.h"
#include "engine/effects/EffectManager.h"
#include "engine/world/Distort.h"
#include "engine/world/LkoTree.h"
#include "engine/world/Map.h"
#include "engine/world/MapEffect.h"
#include "pfs/CBaseFile.h"
#include "pfs/xml/CFileReader.h"

namespace Vendrake {

using namespace SubMap;

// Fills an empty Map in stages from the parsed file. It lives only during Map::Load(), and so do
// its tables of images and ids, while the references to pictures go into the map. The stages
// depend on each other: the regions must exist before pictures are added, and the table of
// elements before the elements and the moving backgrounds.
class Map::Builder {
public:
    Builder(Map& map, EngineBase& engine, PictureTable& pictures, const PPathMap& tiles)
        : map_(map), engine_(engine), pictures_(pictures), tiles_(tiles) {}

    // Returns false when `progress` asks to stop, the map file cannot be parsed or the image of an
    // element is missing. The map is then partly filled and must be discarded.
    bool Build(const MapFiles& files, const Progress& progress) {
        if (!progress(6) || !file_.LoadFromMem(files.map)) return false;
        LoadBaseInfo();
        LoadGround();
        if (!progress(8)) return false;
        LoadWater();
        if (!progress(10) || !LoadElementPicMap()) return false;
        if (!progress(14)) return false;
        LoadElements();
        LoadEffects();
        if (!progress(16)) return false;
        LoadLinkedObjs();
        LoadDistortObjs();
        LoadBackGround();
        if (!progress(18)) return false;
        // Without a readable maze, the map gets one that is reset to its own size in cells.
        if (!map_.maze.Load(files.maze))
            map_.maze.reset(file_.width / Maze::CellSize, file_.height / Maze::CellSize);
        // A map without a readable list of sounds succeeds here without reporting 20 percent, so
        // callers cannot rely on that last call.
        return !LoadSoundAreas(files) || progress(20);
    }

private:
    // Effects, linked objects and distortion objects in lower layers are ignored.
    static constexpr int FirstObjectLayer = 2;

    void LoadBaseInfo() {
        map_.size_ = {file_.width, file_.height};
        map_.flags_ = file_.flags;
        // The + 1 covers the remainder: a width of 600 gives 600 / 256 + 1 = 3 columns. A width of
        // 512 also gives 3, the last of which begins at the border. There is at least one region
        // even for a tiny map, which the clamping in RegionAt() needs.
        map_.regionCount_ = {file_.width / RegionSize + 1, file_.height / RegionSize + 1};
        map_.regions_.resize(size_t(map_.regionCount_.x) * map_.regionCount_.y);
        map_.masks_ = file_.masks.masks;
    }

    // Returns false when the map has no readable list of sounds. The sounds of maps are not played,
    // so nothing is kept.
    static bool LoadSoundAreas(const MapFiles& files) {
        XMLIO::CFileReader sounds;
        if (files.sounds.empty() ||
            sounds.OpenData(files.sounds.constbegin(), files.sounds.size()) != 0 ||
            !sounds.GetRootNode())
            return false;
        // The result is ignored, so unreadable step sounds do not change what is returned.
        PStepSoundMap().LoadFromMem(files.stepSounds);
        return true;
    }

    // The reference stored in the map keeps the picture alive, which is why regions and
    // backgrounds can hold plain pointers. Asking twice for a path merely adds a second reference.
    PicResrc* GetPicture(const std::wstring& path) {
        map_.pictures_.push_back(pictures_.Get(path));
        return map_.pictures_.back().get();
    }

    // --- The ground

    void LoadGround() {
        const PGround& ground = file_.ground;
        // Counts the lists used so far. Since lists are drawn in ascending order, a layer at a
        // lower height ends up beneath the higher ones.
        int list = 0;
        for (int height = 0; height < 4 && list < GroundLists; ++height) {
            const GroundLayers layer = ground.LayerAt(height);
            if (layer == GROUND_SMALL) {
                // The small ground consists of several layers and takes a list for each, so the
                // limit has to be checked again inside this loop.
                for (const auto& tiles : ground.small)
                    if (list < GroundLists) LoadSmlGround(tiles, list++);
            } else if (layer == GROUND_BIG) {
                LoadBiggerGround(ground.big, TILE_BIG, list++);
            } else {
                // Whatever is neither small nor big counts as a middle layer, and its distance
                // from GROUND_MIDDLE_A is its index.
                LoadBiggerGround(ground.middle[layer - GROUND_MIDDLE_A], TILE_MIDDLE, list++);
            }
        }
    }

    // Returns null when the tile's set is unknown.
    PicResrc* GetTilePicture(std::map<uint16_t, PicResrc*>& known, uint16_t tile,
                             TILE_SIZE_TYPE size) {
        // A new entry starts as null and stays so when no name is found, so an unknown tile is
        // looked up just once. The key has no size, which works because each layer has its own
        // table.
        const auto [entry, isNew] = known.try_emplace(tile);
        if (isNew) {
            const std::wstring name = size == TILE_SMALL ? tiles_.GetTileFileName(tile)
                                                         : tiles_.GetTileFileName(tile, size);
            if (!name.empty()) entry->second = GetPicture(name);
        }
        return entry->second;
    }

    void LoadBiggerGround(const std::vector<uint16_t>& layer, TILE_SIZE_TYPE size, int list) {
        constexpr int TilesInSet = 32;
        const int cell = size == TILE_BIG ? BigTile : MiddleTile;
        std::map<uint16_t, PicResrc*> known;
        // Rounded up, since the last column may reach beyond the map. The small ground rounds down
        // instead.
        const int columns = (file_.width + cell - 1) / cell;
        for (int i = 0; i < int(layer.size()); ++i) {
            // Numbers below 32 leave the cell empty, so that lower layers show through.
            if (layer[i] < TilesInSet) continue;
            PicResrc* picture = GetTilePicture(known, layer[i], size);
            // The cells are stored row by row: with 3 columns, i = 7 is column 1 of row 2.
            const CPOINT at{i % columns * cell, i / columns * cell};
            if (picture)
                AddPicture(list, picture, {at.x, at.y, at.x + cell, at.y + cell}, 0xFFFFFFFF);
        }
    }

    void LoadSmlGround(const std::vector<uint16_t>& layer, int list) {
        constexpr int TilesInSet = 256;
        std::map<uint16_t, PicResrc*> known;
        const int columns = file_.width / SmallTile.x;
        for (int i = 0; i < int(layer.size()); ++i) {
            if (layer[i] < TilesInSet) continue;
            PicResrc* picture = GetTilePicture(known, layer[i], TILE_SMALL);
            if (!picture) continue;
            const int column = i % columns, row = i / columns;
            const CPOINT at{column * SmallTile.x, row * SmallTile.y};
            // The colours belong to the corners of the tiles, so each row has one more than there
            // are columns. With 4 columns, the tile in column 2 of row 1 starts at 1 * 5 + 2 = 7,
            // and its lower corners at 12. Neighbouring tiles share corners, so their colours meet
            // without a seam.
            const VKCOLOR* above = &file_.ground.colours[row * (columns + 1) + column];
            const VKCOLOR* below = above + columns + 1;
            // Tiles are filed by their upper left corner, other pictures by their middle.
            map_.RegionAt(at.x, at.y)
                .pictures[list]
                .push_back({picture,
                            {at.x, at.y, at.x + SmallTile.x, at.y + SmallTile.y},
                            {above[0], above[1], below[0], below[1]}});
        }
    }

    // Loads the shapes of the shores. If the file is missing, every cell of water is a full square.
    void LoadWaterMask() {
        const std::wstring path = L"/map/tiles/tilemask.png";
        if (!PFS::CFile::IsFileExisting(path)) return;
        const XHardRef<PicResrc> mask = pictures_.Get(path);
        map_.waterMask_.Set({mask.get()});
        // Loaded at once rather than later, because RenderWater() takes the handle of the mask
        // without loading it.
        mask->Load();
    }

    void LoadWater() {
        const PGround& ground = file_.ground;
        // The name at index i belongs to the cells whose upper four bits are i + 1. A batch
        // without a name gets no animation.
        for (size_t i = 0; i < ground.waterNames.size(); ++i)
            if (!ground.waterNames[i].empty()) map_.water_[i].SetAni(ground.waterNames[i]);
        map_.waterCells_ = ground.water;
        const auto isWet = [](uint8_t cell) { return cell >> 4 != 0; };
        // A map without any water does not load the mask.
        if (std::any_of(ground.water.begin(), ground.water.end(), isWet)) LoadWaterMask();
        // Must match the row length of the cells in the file, because RenderWater() uses it to
        // find them.
        map_.waterColumns_ = (file_.width + WaterCell - 1) / WaterCell;
        // The ids are dropped and the order does not matter, because GetWaterDepth() takes the
        // greatest depth at a point.
        for (const auto& [id, water] : file_.waterAreas.waters)
            for (const auto& [key, place] : water.areas)
                map_.waterAreas_.push_back({water.depth, water.edgeWidth, place});
    }

    // --- Pictures that stand on the ground

    // Returns null when the image cannot be read.
    const LoadingPicResrc* LoadImg(const std::wstring& path) {
        // Each path is read at most once. After a failure the entry stays empty, and later calls
        // return null without trying again.
        const auto [entry, isNew] = images_.try_emplace(path);
        std::optional<LoadingPicResrc>& image = entry->second;
        PImg form;
        if (isNew && FileIOManager::LoadPObject(path, form)) {
            image = {std::move(form), {}};
            // The pictures of the pieces are named after the image: "a/tree.img" with two pieces
            // uses "a/tree_0" and "a/tree_1".
            const std::wstring base = path.substr(0, path.rfind(L'.')) + L"_";
            for (size_t i = 0; i < image->form.pieces.size(); ++i)
                image->pictures.push_back(GetPicture(base + std::to_wstring(i)));
        }
        // The pointer stays valid while more images are added, since a std::map does not move its
        // entries.
        return image ? &*image : nullptr;
    }

    // Fails when an image is missing, but only leaves out an image that is damaged. When two ids
    // have the same image, the second id is ignored.
    bool LoadElementPicMap() {
        for (const auto& [id, name] : file_.objects[PMap::ELEMENTS].names) {
            const std::wstring path = name + L".img";
            // So far images_ holds just the paths tried in this loop. If linked or distortion
            // objects were loaded earlier, their images would be taken for duplicates here and the
            // ids left out of elements_.
            if (images_.count(path) > 0) continue;
            if (const LoadingPicResrc* image = LoadImg(path)) {
                elements_[id] = image;
            } else if (!PFS::CFile::IsFileExisting(path)) {
                return false;
            }
        }
        return true;
    }

    void AddPicture(int list, PicResrc* picture, const CRECT& place, VKCOLOR colour) {
        RegionOf(place).pictures[list].push_back(
            {picture, place, {colour, colour, colour, colour}});
    }
    // The middle alone decides, so a picture from 200 to 400 is stored in column 1 although it
    // begins in column 0. The extra regions that SetView() takes around the view let it be found
    // from there.
    RegionInfo& RegionOf(const CRECT& place) {
        return map_.RegionAt((place.left + place.right) / 2, (place.top + place.bottom) / 2);
    }

    // Goes through the layers in ascending order and keeps the order of the file within a layer.
    template <class Add> void ForEach(PMap::MAP_OBJ_TYPE kind, int firstLayer, Add add) {
        for (int layer = firstLayer; layer < MapObjs::LayerCount; ++layer)
            for (const ObjInfo& record : file_.objects[kind].layers[layer]) add(layer, record);
    }

    void LoadElements() {
        ForEach(PMap::ELEMENTS, 0, [this](int layer, const ObjInfo& record) {
            const auto element = elements_.find(record.id);
            if (element == elements_.end()) return;
            const PImg& form = element->second->form;
            // LoadElement() divides by both sizes.
            if (form.width > 0 && form.height > 0) LoadElement(layer, record, *element->second);
        });
    }

    void LoadElement(int layer, const ObjInfo& record, const LoadingPicResrc& image) {
        const CRECT& rect = record.rect;
        // The image is stretched to fill the rectangle of the record: 150 pixels for an image 100
        // wide give a scale of 1.5.
        const double scaleX = double(rect.Width()) / image.form.width;
        const double scaleY = double(rect.Height()) / image.form.height;
        const CPOINT corner{rect.left, rect.top};
        // Adds `from` before the fraction is cut off.
        const auto scaled = [&](int x, int y, const CPOINT& from = {}) {
            CPOINT point{toWhole(from.x + x * scaleX), toWhole(from.y + y * scaleY)};
            LimitPlace(point);
            return point;
        };

        const int sorted = layer - FirstSortedLayer;
        // Layers 8 and 9 become 0 and 1 here; other layers fall outside of the range and go to the
        // ordinary lists.
        const bool isSorted = sorted >= 0 && sorted < SortedLayers;
        if (isSorted) {
            const auto& points = image.form.basePoints;
            const CPOINT left = scaled(points[1].x, points[1].y, corner);
            const CPOINT right = scaled(points[3].x, points[3].y, corner);
            // All pieces of the element share this one base, so they are sorted as a whole. The
            // pieces point to it, which is possible because a std::deque does not move its
            // elements when it grows at the end.
            map_.bases_.emplace_back(CPOINT{}, VKBase{left.x, left.y, right.x, right.y}, rect);
            // The middle of the whole line, not of its ends, whose fractions are cut off.
            map_.bases_.back().baseY = toWhole(corner.y + (points[1].y + points[3].y) * scaleY / 2);
        }
        for (size_t i = 0; i < image.pictures.size(); ++i) {
            const CRECT& piece = image.form.pieces[i];
            // Scales the edges rather than the widths. Where two pieces meet, both get the same
            // number from the same edge, so that rounding leaves no gap between them.
            const CPOINT start = corner + scaled(piece.left, piece.top);
            const CPOINT end = corner + scaled(piece.right, piece.bottom);
            const CRECT place{start.x, start.y, end.x, end.y};
            const VKCOLOR colour = record.colour;
            if (isSorted) {
                RegionOf(place).sorted[sorted].push_back(
                    {{image.pictures[i], place, {colour, colour, colour, colour}},
                     &map_.bases_.back(),
                     PicEleWithBase::KeyBit | ++lastKey_});
            } else {
                // Layers 0 and 1 are drawn as one.
                AddPicture(GroundLists + (layer == 1 ? 0 : layer), image.pictures[i], place,
                           colour);
            }
        }
    }

    // --- Objects that move

    void LoadEffects() {
        const auto& names = file_.objects[PMap::EFFECTS].names;
        ForEach(PMap::EFFECTS, FirstObjectLayer, [&](int layer, const ObjInfo& record) {
            const auto name = names.find(record.id);
            // Records without a name, or whose effect cannot be created, are skipped without
            // failing the map.
            if (name == names.end()) return;
            std::unique_ptr<Effect> effect =
                engine_.GetEffectManager()->CreateEffect(name->second, true);
            if (!effect) return;
            effect->SetLocation(record.point);
            effect->SetScaleType(EFFECT_SCALE_ALL);
            effect->SetScale(record.scale);
            effect->SetRotationRadian(record.rotation);
            effect->SetVertexColor(record.colour);
            auto object = std::make_unique<MapEffect>(std::move(effect), record.rect);
            // objects_ owns the effect and effects_ only refers to it. The plain pointer has to be
            // taken first, because `object` is empty after the move.
            map_.effects_.push_back(object.get());
            map_.objects_[layer].push_back(std::move(object));
        });
    }

    // Reads the files of one kind of objects, by id. Leaves out those that cannot be read.
    template <class File> std::map<uint32_t, File> LoadFiles(PMap::MAP_OBJ_TYPE kind) {
        // Files are read once per id, however many records use them.
        std::map<uint32_t, File> files;
        for (const auto& [id, name] : file_.objects[kind].names) {
            File file;
            if (FileIOManager::LoadPObject(name, file)) files.emplace(id, std::move(file));
        }
        return files;
    }

    void LoadLinkedObjs() {
        const auto files = LoadFiles<PLinkedObject>(PMap::LINKED_OBJECTS);
        ForEach(PMap::LINKED_OBJECTS, FirstObjectLayer, [&](int layer, const ObjInfo& record) {
            const auto file = files.find(record.id);
            if (file == files.end()) return;
            const PLinkedObject& object = file->second;
            std::vector<const LoadingPicResrc*> images;
            // A failed image is kept as null, so that the indices match those of the pieces and
            // object.main still finds the trunk.
            for (const PLANTPICINFO& piece : object.pieces)
                images.push_back(LoadImg(piece.picture));
            if (object.main < images.size() && images[object.main])
                map_.objects_[layer].push_back(
                    std::make_unique<LkoTree>(engine_, record, object, images));
        });
    }

    void LoadDistortObjs() {
        const auto files = LoadFiles<PDistortionObject>(PMap::DISTORTION_OBJECTS);
        ForEach(PMap::DISTORTION_OBJECTS, FirstObjectLayer, [&](int layer, const ObjInfo& record) {
            const auto file = files.find(record.id);
            if (file == files.end()) return;
            const PDistortionObject& object = file->second;
            const LoadingPicResrc* image = LoadImg(object.picture);
            if (!image) return;
            const LoadingPicResrc* night =
                object.hasNightPicture ? LoadImg(object.nightPicture) : nullptr;
            // The night picture must have the same size as the day picture. If a night picture is
            // named but is unreadable or differs in size, the whole object is left out; if none is
            // named, null is passed on.
            const bool isAlike = night && night->form.width == image->form.width &&
                                 night->form.height == image->form.height;
            if (isAlike || !object.hasNightPicture)
                map_.objects_[layer].push_back(
                    std::make_unique<Distort>(engine_, record, object, *image, night));
        });
    }

    // --- Moving backgrounds

    void LoadBackGround() {
        for (PBackGoundInfo& info : file_.backgrounds.infos) {
            MovingBackground background{info, {}, {}};
            if (LoadCells(background)) map_.backgrounds_.push_back(std::move(background));
        }
    }

    // Each cell in the file is an image, and its pieces become the cells that are drawn. The first
    // image with pieces decides how many rows and columns of pieces are taken from each image.
    // Returns false when there is no usable image, or the background is too large.
    bool LoadCells(MovingBackground& background) {
        constexpr int64_t MostCells = 1 << 20, LargestSide = 1 << 24;
        const PBackGoundInfo& file = background.info;
        CPOINT pieces;
        // `file` refers to background.info itself, so the new size and cell are collected in a
        // copy. Writing them directly would change file.size while the loop still counts in
        // images.
        PBackGoundInfo shown = file;
        for (size_t i = 0; i < file.cells.size(); ++i) {
            const auto element = elements_.find(file.cells[i]);
            // A cell with id 0 or an unknown id stays null in the grid.
            if (file.cells[i] == 0 || element == elements_.end()) continue;
            const LoadingPicResrc& image = *element->second;
            if (background.pictures.empty()) {
                pieces = {image.form.columns, image.form.rows};
                // `pictures` is still empty here, so the next usable image gets to decide instead.
                if (image.pictures.empty() || pieces.x <= 0 || pieces.y <= 0) continue;
                const CRECT& first = image.form.pieces[0];
                shown.cell = {first.Width(), first.Height()};
                const int64_t columns = int64_t{file.size.x} * pieces.x;
                const int64_t rows = int64_t{file.size.y} * pieces.y;
                // Comparing `rows` with a quotient keeps the number of cells within the limit
                // without multiplying first: 1024 columns allow 1048576 / 1024 = 1024 rows.
                if (shown.cell.x <= 0 || shown.cell.y <= 0 || columns > MostCells ||
                    rows > MostCells / columns || columns * shown.cell.x > LargestSide ||
                    rows * shown.cell.y > LargestSide)
                    return false;
                shown.size = {int(columns), int(rows)};
                background.pictures.resize(columns * rows);
            }
            // Turns the position of the image into cells. With 4 images per row and 2 by 2 pieces
            // in each, image 5 is in column 1 of row 1 and starts at cell 2, 2.
            const CPOINT at{int(i) % file.size.x * pieces.x, int(i) / file.size.x * pieces.y};
            PlacePieces(image, {at.x, at.y, at.x + pieces.x, at.y + pieces.y}, shown.size.x,
                        background.pictures);
        }
        background.info = std::move(shown);
        return !background.pictures.empty();
    }

    // Places the pieces row by row. A piece at the left side of the image begins the next row.
    // Pieces that do not fit are left out.
    static void PlacePieces(const LoadingPicResrc& image, const CRECT& cells, int columns,
                            std::vector<PicResrc*>& pictures) {
        // Starts one row too high, because the first piece at the left side moves down a row.
        // Lefts of 0, 64, 0, 64 thus fill two rows of two.
        CPOINT at{cells.left, cells.top - 1};
        for (size_t i = 0; i < image.pictures.size(); ++i) {
            if (image.form.pieces[i].left == 0) at = {cells.left, at.y + 1};
            // Pieces beyond the image's own cells are dropped, so they do not spill into those of
            // its neighbour.
            if (cells.Contains(at)) pictures[size_t(at.y) * columns + at.x] = image.pictures[i];
            // Counts dropped pieces too.
            ++at.x;
        }
    }

    Map& map_;
    EngineBase& engine_;
    PictureTable& pictures_;
    const PPathMap& tiles_;
    PMap file_;
    // The images by path. An image that cannot be read is empty.
    std::map<std::wstring, std::optional<LoadingPicResrc>> images_;
    // Points into images_.
    std::map<uint32_t, const LoadingPicResrc*> elements_;  // by id
    // Shared by all builders and not reset, so that keys go on counting from one map to the next.
    static inline uint32_t lastKey_ = 0;
};

std::unique_ptr<Map> Map::Load(EngineBase& engine, PictureTable& pictures, const PPathMap& tiles,
                               const MapFiles& files, const Progress& progress) {
    std::unique_ptr<Map> map(new Map(engine));
    // The builder is a temporary that ends with this statement, and a map that failed is destroyed
    // on return.
    return Builder(*map, engine, pictures, tiles).Build(files, progress) ? std::move(map) : nullptr;
}

}  // namespace Vendrake
