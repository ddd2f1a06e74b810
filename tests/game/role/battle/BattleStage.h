#pragma once
// A battle on an engine that records what is drawn, with small tables and without a user interface.
// Cards have no textures here, but effects, bars and the skip button have.
#include <gmock/gmock.h>

#include "config/XMLCONFIG.h"
#include "game/role/battle/BattleEngine.h"
#include "game/role/battle/CBattleManager.h"
#include "game/role/battle/CBattler.h"
#include "game/shell/CGameApplication.h"
#include "tests/engine/effects/EffectStage.h"

MATCHER_P2(IsAt, x, y, "") {
    *result_listener << "it is at " << arg.x << ", " << arg.y;
    return std::abs(arg.x - x) < 0.01 && std::abs(arg.y - y) < 0.01;
}

class BattleStage : public Vendrake::EffectStage {
protected:
    using Demo = dravel::gsp::fight::BattleDemo;
    using Quad = Vendrake::RecordingRenderer::Drawn;

    static constexpr int FrameTime = 25;
    static constexpr int Hero = 9101, Monster = 11011, Boss = 11014, PlainBlow = 5100;
    static constexpr uint8_t Falls = dravel::gsp::fight::TargetDemo::Falls;

    BattleStage() {
        SetBattleEngine(this);
        for (const char* name :
             {"roleyellow", "roleorange", "rolered", "bluenormal", "bluepushed", "bluedisable"})
            WriteDisk(std::string("image/") + name + ".tga", name);
        Mount(L"/image", Native("image"));
        Add("item.cheroconfig", "id='9101' name='Hero'");
        Add("battle.cbattlenpcconfig", "id='11011' name='Monster'");
        Add("battle.cbattlenpcconfig", "id='11014' name='Boss' battletype='1' dravel='1'");
        Add("item.cskillconfig", "id='5100' action1='5' action2='2' waittime='100'");
        for (const auto& [id, value] : parameters) AddParameter(id, value);
    }
    ~BattleStage() override {
        CBattleManager::RemoveInstance();
        SetBattleEngine(nullptr);
        GetGameApplication()->SetGameState(CGameApplication::StateLogin);
        XMLCONFIG::Uninitialize();
    }

    // --- Before the first battle

    // Single quotes in `attributes` become double quotes.
    void Add(const std::string& table, std::string attributes) {
        std::replace(attributes.begin(), attributes.end(), '\'', '"');
        tables[table] += "<record " + attributes + "/>";
    }
    void AddParameter(int id, const std::string& value) {
        Add("para.cparaconfig", "id='" + std::to_string(id) + "' para='" + value + "'");
    }
    // Creates the effect "geffect/<name>". It shows the picture "<last part of the name>0" for two
    // seconds.
    void MakeEffect(const std::string& name) {
        const std::string word = name.substr(name.rfind('/') + 1);
        MakeAnimation(word, 1, 2000);
        MakeComposite(name, "total_frames='20' fps='10'", "<clip res_file='ani/" + word + "'/>");
    }
    void LoadTables() {
        for (const auto& [name, records] : tables)
            WriteDisk("config/dravel.gsp." + name + ".xml", "<table>" + records + "</table>");
        Mount(L"/config", Native("config"));
        XMLCONFIG::Uninitialize();  // drops the tables of a game that ran before
        XMLCONFIG::Initialize(L"/config", L"");
    }

    // --- The script

    void Stand(std::initializer_list<int> positions, int who = 0, int army = 1000) {
        for (const int position : positions) {
            auto& fighter = script.fighters[position];
            fighter.pos = uint8_t(position);
            fighter.maxArmy = army;
            fighter.heroId = who ? who : position < Position::Opposing ? Hero : Monster;
        }
    }
    static Demo Attack(int attacker, std::list<dravel::gsp::fight::TargetDemo> targets,
                       int skill = PlainBlow, int flag = 0) {
        return {uint8_t(attacker), flag, int16_t(skill), 1, std::move(targets)};
    }

    // --- Playing

    CBattleManager& Battle() {
        if (CBattleManager* battle = CBattleManager::GetInstance()) return *battle;
        LoadTables();
        GetGameApplication()->SetGameState(CGameApplication::StateWorld);
        CBattleManager& battle = CBattleManager::NewInstance();
        m_results = battle.m_eventResult.Observe(this, &BattleStage::CountResult);
        return battle;
    }
    CBattler& Fighter(int id) { return *Battle().GetBattler(id); }
    void Send() {
        Battle();
        dravel::gsp::callHandlers(script);
    }
    static bool IsPlaying() {
        return GetGameApplication()->GetGameState() == CGameApplication::StateBattle;
    }

    void Frame(int delta = FrameTime) {
        now += delta;
        files.OnUpdate();
        effects.OnTick();
        renderer.drawn.clear();
        if (IsPlaying()) Battle().Run(int(now), delta);
        if (IsPlaying()) Battle().Draw(int(now));
    }
    void Wait(int milliseconds) {
        for (int passed = 0; passed < milliseconds; passed += FrameTime) Frame();
    }
    // Runs frames until the condition is met, and returns the milliseconds of the battle's time
    // that passed. Throws after ten minutes of this time.
    template <class Condition> int Until(Condition isMet) {
        const uint32_t start = now;
        for (; !isMet(); Frame())
            if (now - start > 600'000) throw std::runtime_error("it does not come about");
        return int(now - start);
    }
    int UntilItPlays(int id, enumActions kind) {
        return Until([&] { return Fighter(id).GetActionKind() == kind; });
    }
    int UntilTheEnd() {
        return Until([] { return !IsPlaying(); });
    }

    // The quads that the last frame has drawn with this picture.
    std::vector<Quad> Quads(const std::string& picture) const {
        std::vector<Quad> found;
        for (const Quad& quad : renderer.drawn)
            if (quad.picture == picture) found.push_back(quad);
        return found;
    }
    // The places of the effects that show this picture.
    std::vector<SLocation> Places(const std::string& picture) const {
        std::vector<SLocation> places;
        for (const Quad& quad : Quads(picture)) places.push_back(AnchorOf(quad.place));
        return places;
    }

    CBattleManager::Script script;
    std::map<std::string, std::string> tables;
    int results = 0;

private:
    // The place of an animation is the middle of its lower edge. The picture is square, so its
    // diagonal gives this edge, however the picture is turned and scaled.
    static SLocation AnchorOf(const Vendrake::FRECT& place) {
        const SLocation diagonal{place.Width(), place.Height()};
        const SLocation along = SLocation{diagonal.x + diagonal.y, diagonal.y - diagonal.x} * 0.25f;
        return SLocation{place.right, place.bottom} - along;
    }
    void CountResult() { ++results; }

    const std::map<int, std::string> parameters = {
        {10101, "1900"},  {10103, "500"},     {10104, "60"},      {10201, "600"},
        {10202, "0;100"}, {10203, "100;200"}, {10204, "200;350"}, {10205, "350;600"},
        {10206, "30"},    {10207, "180"},     {10208, "0;350"},   {10209, "400;500"},
        {10210, "600"},   {10211, "0;350"},   {10212, "350;600"}, {10213, "500"},
        {10214, "130"},   {10215, "0;100"}};
    CBroadcastEvent::Observer m_results;
};
