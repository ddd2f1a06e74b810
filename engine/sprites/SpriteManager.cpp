/*
 * Builds the catalogue of sprite models from XML files below `Root` and answers questions about
 * it. The calls have an order: PreInit() reads the list of models into pending_, Init() loads the
 * files of a range of that list into models_, and PostInit() empties the list and reads the types
 * of actions. The file readers share readXml(), whose three results let each caller decide whether
 * a missing file matters. Lookups go through ModelOf() and LayerOf(), which fall back to static
 * default objects, so the getters need no null checks. Changes by editors go through Edit() and
 * stay in memory.
 */
#include "engine/sprites/SpriteManager.h"

#include <algorithm>

#include "engine/core/FileIOManager.h"
#include "engine/render/Shapes.h"
#include "pfs/CBaseFile.h"
#include "pfs/xml/CFileReader.h"
#include "util/WholeNumber.h"

namespace Vendrake {
namespace {

using XMLIO::CINode;

const std::wstring Root = L"/sprite/";

// Missing and damaged are kept apart for the sake of optional files: their callers test for `!=
// XML_BROKEN`, while callers that need the file test for `== XML_READ`.
enum XmlResult { XML_READ, XML_MISSING, XML_BROKEN };

// Calls takeRoot once with the root element, and not at all unless the result is XML_READ. A file
// that exists but cannot be fetched counts as missing, too.
template <class Take> XmlResult readXml(const std::wstring& path, Take takeRoot) {
    XBuffer file;
    // A missing file is not reported, since some of these files are optional.
    if (!PFS::CFile::IsFileExisting(path) || !FileIOManager::GetFileImage(path, file))
        return XML_MISSING;
    XMLIO::CFileReader reader;
    const bool isRead = reader.OpenData(file.constbegin(), file.size()) == 0;
    // An empty node stands for a failed parse, so that a parse error and a document without a root
    // are reported in the same way.
    const CINode root = isRead ? reader.GetRootNode() : CINode();
    if (!root) {
        FileIOManager::ReportDamaged(path);
        return XML_BROKEN;
    }
    takeRoot(root);
    return XML_READ;
}

template <class Take> XmlResult readElements(const std::wstring& path, Take take) {
    return readXml(path, [&](const CINode& root) {
        for (const CINode& element : root.GetElements()) take(element);
    });
}

// LimitPlace() takes a whole point, so the single number travels in x, with 0 as y.
int placeOf(const CINode& node, const wchar_t* name, int otherwise = 0) {
    CPOINT place{node.GetAttributeInteger(name, otherwise), 0};
    LimitPlace(place);
    return place.x;
}

// The ids of the layers must be 1, 2, 3 and so on, without a gap.
bool loadLayers(XModel& model) {
    constexpr int MostLayers = 7;
    enum { RIDE = 1, EFFECT = 2 };
    // The map sorts the layers by id, whatever their order in the file. When an id occurs twice,
    // the later element replaces the earlier one.
    std::map<int, XModel::Layer> layers;
    const auto result = readElements(Root + model.name + L"/layerdef.xml", [&](const CINode& node) {
        const int id = node.GetAttributeInteger(L"id");
        if (node.Name() != L"layer" || id < 1 || id > MostLayers) return;
        const int type = node.GetAttributeInteger(L"type");
        // `type` is a set of bits, so 3 means both RIDE and EFFECT. The attribute `ride` can turn
        // on the first flag without the bit.
        layers[id] = {node.GetAttribute(L"name"),
                      node.GetAttribute(L"des"),
                      (type & RIDE) != 0 || node.Attribute(L"ride") == L"true",
                      (type & EFFECT) != 0,
                      {}};
    });
    // The keys are unique and start at 1 or above, so the largest equals the count only if there
    // is no gap. Ids 1, 2 and 4 give 4 against a count of 3, and the model fails. A file without
    // layers is accepted.
    if (result != XML_READ || (!layers.empty() && layers.rbegin()->first != int(layers.size())))
        return false;
    // From here on a layer is known by its index, which is its id less 1: id 1 becomes layers[0].
    for (auto& [id, layer] : layers) model.layers.push_back(std::move(layer));
    return true;
}

// Only elements that have the layer's own name count. With `linkname`, a component uses the folder
// of another: in the layer "body" of the model "hero", the component "a" with the link "b" gets
// "/sprite/hero/body/b/". Of two components with the same name, the first one stays.
bool loadComponents(const std::wstring& model, XModel::Layer& layer) {
    const std::wstring folder = Root + model + L"/" + layer.name + L"/";
    return readElements(folder + layer.name + L".xml", [&](const CINode& node) {
               const std::wstring name = node.GetAttribute(L"name");
               if (node.Name() != layer.name || name.empty()) return;
               const std::wstring link = node.GetAttribute(L"linkname");
               layer.components.emplace(name, folder + (link.empty() ? name : link) + L"/");
           }) == XML_READ;
}

std::vector<SpriteSoundParam> soundsOf(const CINode& action) {
    constexpr int MostSounds = 10;
    const int count = action.GetAttributeInteger(L"count");
    // The clamp comes before the vector is made, since a negative count would turn into a huge
    // size. A count of 12 gives 10 entries, and -1 gives none.
    std::vector<SpriteSoundParam> sounds(std::clamp(count, 0, MostSounds));
    for (size_t i = 0; i < sounds.size(); ++i) {
        const std::wstring number = std::to_wstring(i);
        // The attributes are numbered from 0: su0, vo0, fr0. An entry without a name stays in the
        // list with its default values, so the sounds after it keep their index.
        if (!action.GetAttribute(L"su" + number, sounds[i].name)) continue;
        sounds[i].volume = toWhole<uint8_t>(action.GetAttributeInteger(L"vo" + number));
        sounds[i].frequency = toWhole<uint8_t>(action.GetAttributeInteger(L"fr" + number));
    }
    return sounds;
}

// Returns a pointer into the map, or null. It is const when the map is. It stays valid while other
// entries come and go, but not after its own entry is erased.
template <class Map> auto* findIn(Map& all, const std::wstring& name) {
    const auto found = all.find(name);
    return found == all.end() ? nullptr : &found->second;
}

template <class Map> void addNames(const Map& all, std::vector<std::wstring>& names) {
    for (const auto& entry : all) names.push_back(entry.first);
}

// Returns the line from the leftmost to the rightmost corner of the diamond that has this diagonal.
VKBase acrossDiamond(const VKBase& diagonal) {
    constexpr double WidthToHeight = 1.60033;
    CPOINT left{diagonal.left, diagonal.top}, right{diagonal.right, diagonal.bottom};
    LimitPlace(left);
    LimitPlace(right);
    const CPOINT middle{(left.x + right.x) / 2, (left.y + right.y) / 2};
    const CPOINT way = left - right;
    // The diamond's sides go 1.60033 across for each 1 down or up. For such a shape, the other
    // diagonal follows from the given one by swapping x and y and applying the ratio. For a
    // diagonal from (0, 0) to (0, 100), `half` is about 80 wide and 0 high, so the result runs
    // from about (-80, 50) to (80, 50).
    const CPOINT half{toWhole(way.y * WidthToHeight / 2), toWhole(way.x / (2 * WidthToHeight))};
    // The list holds copies of the corners, so replacing `left` or `right` within the loop does
    // not change those still to be compared.
    for (const CPOINT& corner : {left, right, middle + half, middle - half}) {
        if (corner.x < left.x) left = corner;
        if (corner.x > right.x) right = corner;
    }
    return {left.x, left.y, right.x, right.y};
}

}  // namespace

bool XModel::LoadActions() {
    const std::wstring folder = Root + name + L"/action/";
    const auto takeAction = [&](const CINode& node) {
        const std::wstring action = node.GetAttribute(L"name");
        if (node.Name() != L"action" || action.empty()) return;
        const std::wstring ref = node.GetAttribute(L"ref");
        if (!ref.empty()) {
            actionRefs[action] = ref;
        } else if (Action read; FileIOManager::LoadPObject(folder + action + L".act", read)) {
            actions.emplace(action, std::move(read));
        }
    };
    return readElements(folder + L"action.xml", takeAction) != XML_BROKEN;
}

bool XModel::LoadBase() {
    // The result is ignored on purpose of the flow here: without these heights the model still
    // loads, and GetHorseHeight() returns 0.
    readElements(Root + name + L"/horseheight.xml", [&](const CINode& node) {
        const std::wstring ride = node.GetAttribute(L"name");
        if (!ride.empty()) horseHeights[ride] = placeOf(node, L"height");
    });
    // loadLayers() must come first, since it fills the layers that all_of() goes through. The
    // first layer whose file fails ends the loop.
    return loadLayers(*this) && std::all_of(layers.begin(), layers.end(), [&](Layer& layer) {
               return loadComponents(name, layer);
           });
}

bool XModel::LoadSoundParam() {
    const auto takeComponent = [&](const CINode& node) {
        std::wstring component;
        if (!node.GetAttribute(L"name", component)) return;
        auto& byAction = sounds.components[component];
        for (const CINode& action : node.GetElements()) {
            std::vector<SpriteSoundParam> list = soundsOf(action);
            // An empty list is not stored, so it cannot replace sounds that an earlier element
            // gave for the same action.
            if (!list.empty()) byAction[action.GetAttribute(L"an")] = std::move(list);
        }
    };
    return readXml(Root + name + L"/sound.xml", [&](const CINode& root) {
               sounds.keyLayer = root.GetAttributeInteger(L"key");
               for (const CINode& component : root.GetElements()) takeComponent(component);
           }) != XML_BROKEN;
}

// An alias is followed for one step only, and it takes precedence over an action of the same name.
// The result points to the map's own entry, so its `first` is the real name and not the alias.
const XModel::NamedAction* XModel::GetAction(const std::wstring& action) const {
    const auto ref = actionRefs.find(action);
    const auto found = actions.find(ref == actionRefs.end() ? action : ref->second);
    return found == actions.end() ? nullptr : &*found;
}

int XModel::GetHorseHeight(const std::wstring& ride) const {
    const auto found = horseHeights.find(ride);
    return found == horseHeights.end() ? 0 : found->second;
}

// Takes only the attributes in the list. The files in each model's folder wait for Init(), so that
// the caller can load the models in portions. Elements without a name or description are skipped.
bool SpriteManager::PreInit() {
    pending_.clear();
    const auto result = readElements(Root + L"models.xml", [this](const CINode& node) {
        XModel model;
        model.name = node.GetAttribute(L"name");
        model.description = node.GetAttribute(L"des");
        if (node.Name() != L"model" || model.name.empty() || model.description.empty()) return;
        model.titlePos = placeOf(node, L"titlepos");
        model.effectPos = {placeOf(node, L"efctPosX"), placeOf(node, L"efctPosY")};
        model.waterSurfaceType = node.GetAttributeInteger(L"surfacetype");
        model.base = {placeOf(node, L"blx", -10), placeOf(node, L"bly"), placeOf(node, L"brx", 10),
                      placeOf(node, L"bry")};
        pending_.push_back(std::move(model));
    });
    return result == XML_READ;
}

uint64_t SpriteManager::Init(size_t first, size_t count) {
    constexpr size_t Bits = 64;
    uint64_t failed = 0;
    // The range may go past the end of the list, where the loop simply stops.
    for (size_t i = 0; i < count && first + i < pending_.size(); ++i) {
        // The Load functions work on a copy, so a model that fails halfway leaves nothing behind
        // in models_ or in the list.
        XModel model = pending_[first + i];
        if (model.LoadActions() && model.LoadBase() && model.LoadSoundParam()) {
            // The key comes from the list, because `model` is moved from in the same call. If the
            // name is already there, its entry is overwritten in place and keeps its address.
            models_.insert_or_assign(pending_[first + i].name, std::move(model));
        } else if (i < Bits) {
            // The bit counts from `first`: with first = 100, a failure of entry 102 sets bit 2,
            // which is 4. The 1 must have 64 bits for shifts above 30, and a shift by 64 or more
            // would be undefined, hence the test of `i`.
            failed |= uint64_t{1} << i;
        }
    }
    return failed;
}

void SpriteManager::PostInit() {
    pending_ = {};
    readElements(Root + L"acttype.xml", [this](const CINode& type) {
        const int id = type.GetAttributeInteger(L"id");
        if (id < 1 || id > 16) return;
        for (const CINode& action : type.GetElements()) {
            const std::wstring name = action.GetAttribute(L"name");
            // Ids 1 to 16 map to bits 0 to 15, which just fills the uint16_t. An action listed
            // under the types 1 and 3 gets 1 | 4 = 5.
            if (!name.empty()) actionTypes_[name] |= uint16_t(1 << (id - 1));
        }
    });
}

const XModel* SpriteManager::GetModel(const Name& model) const {
    return findIn(models_, model);
}

const XModel& SpriteManager::ModelOf(const Name& model) const {
    static const XModel Empty;
    const XModel* found = GetModel(model);
    return found ? *found : Empty;
}

// Layers are counted from 0 here. An unknown model has no layers, so each index leads to
// `Unknown`.
const XModel::Layer& SpriteManager::LayerOf(const Name& model, int layer) const {
    static const XModel::Layer Unknown{L"unknown", L"\u03B4\u05AA", false, false, {}};
    const auto& layers = ModelOf(model).layers;
    return layer >= 0 && layer < int(layers.size()) ? layers[layer] : Unknown;
}

const Action* SpriteManager::GetAction(const Name& model, const Name& action) const {
    return findIn(ModelOf(model).actions, action);
}

// A name that is no alias comes back unchanged, even if there is no such action. For an unknown
// model the result is empty.
std::wstring SpriteManager::GetActionRef(const Name& model, const Name& action) const {
    if (!GetModel(model)) return {};
    const Name* ref = findIn(ModelOf(model).actionRefs, action);
    return ref ? *ref : action;
}

const std::wstring* SpriteManager::GetComponent(const Name& model, int layer,
                                                const Name& component) const {
    return findIn(LayerOf(model, layer).components, component);
}

uint16_t SpriteManager::GetActionType(const std::wstring& action) const {
    const auto found = actionTypes_.find(action);
    return found == actionTypes_.end() ? 0 : found->second;
}

void SpriteManager::DumpModelNames(std::vector<Name>& names) const {
    names.clear();
    addNames(models_, names);
}

void SpriteManager::DumpAction(const Name& model, std::vector<Name>& names) const {
    addNames(ModelOf(model).actions, names);
}

void SpriteManager::DumpBaseAction(const Name& model,
                                   std::vector<std::pair<Name, int>>& actions) const {
    for (const auto& [name, action] : ModelOf(model).actions)
        if (action.hasLinks != 1) actions.emplace_back(name, int(action.frames.size()));
}

void SpriteManager::DumpComponent(const Name& model, int layer, std::vector<Name>& names) const {
    addNames(LayerOf(model, layer).components, names);
}

void SpriteManager::DumpActionRefMap(const Name& model, std::map<Name, Name>& refs) const {
    if (const XModel* found = GetModel(model)) refs = found->actionRefs;
}

XModel* SpriteManager::Edit(const Name& model) {
    return findIn(models_, model);
}

// The new model takes over the layers without their components. The layers are passed by value, so
// clearing them does not affect the caller's. The test with GetModel() must precede
// `models_[model]`, which would otherwise return the existing model to be overwritten.
bool SpriteManager::AddModel(const Name& model, const Name& description,
                             std::vector<XModel::Layer> layers) {
    if (layers.empty() || layers.size() > Action::Layers || GetModel(model)) return false;
    for (XModel::Layer& layer : layers) layer.components.clear();
    XModel& added = models_[model];
    added.name = model;
    added.description = description;
    added.layers = std::move(layers);
    return true;
}

bool SpriteManager::AddAction(const Name& model, const Name& name, const Action& action) {
    XModel* found = Edit(model);
    return found && found->actions.emplace(name, action).second;
}

// GetAction() has shown that both the model and the action exist, so Edit() is not null and `[]`
// adds nothing. The assignment keeps the action's address, which sprites may hold.
bool SpriteManager::SetAction(const Name& model, const Name& name, const Action& action) {
    if (!GetAction(model, name)) return false;
    Edit(model)->actions[name] = action;
    return true;
}

bool SpriteManager::SetBase(const Name& model, const VKBase& base, bool convert) {
    return Set(model, &XModel::base, convert ? acrossDiamond(base) : base);
}

bool SpriteManager::SetHorseHeight(const Name& rider, const Name& ride, int height) {
    if (XModel* found = Edit(rider)) found->horseHeights[ride] = height;
    return false;
}

}  // namespace Vendrake
