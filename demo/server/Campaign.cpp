// The campaign: its chapters and their battles.
#include "config/task.h"
#include "demo/server/Goods.h"
#include "protocols/Stage.h"

namespace server {
namespace {

constexpr int VeteransChapters = 3;
constexpr uint8_t AllStars = 3;

struct CampaignState {
    std::map<int, stage::StageInfo> stages;  // by id; each has its newest battle first
};

stage::StageInfo stageAt(int id, bool isWon) {
    const int battles = isWon ? task::GetcfubenconfigTableInstance().getRecorder(id).guankanum : 1;
    const uint8_t stars = isWon ? AllStars : 0;
    stage::StageInfo stage;
    stage.stageId = id;
    stage.stars = static_cast<uint8_t>(stars * battles);
    for (int number = 1; number <= battles; ++number)
        stage.battles.push_front({static_cast<int16_t>(id * 10 + number), stars, 0});
    return stage;
}

// The story that is told next is that of the first battle not won.
void openStages(Player& player) {
    const int first = player.role.camp * 100 + 1;
    const int open = first + (player.kind == Player::Newcomer ? 0 : VeteransChapters);
    for (int id = first; id <= open; ++id)
        player.state<CampaignState>().stages[id] = stageAt(id, id < open);
    player.role.juqingRecord = open * 10 + 1;
}

void sendStages(Player& player) {
    stage::SSendStages message;
    for (const auto& [id, stage] : player.state<CampaignState>().stages)
        message.stages.push_back(stage);
    player.send(message);
}

void enterStage(Player& player, const stage::CEnterStage& request) {
    const auto& stages = player.state<CampaignState>().stages;
    const auto found = stages.find(request.stageId);
    require(found != stages.end());
    stage::SEnterStage reply;
    reply.stageId = request.stageId;
    reply.battles = found->second.battles;
    player.send(reply);
}

}  // namespace

void addCampaignRules(Rules& rules) {
    rules.on(enterStage);
    rules.created.push_back(openStages);
    rules.entered.push_back(sendStages);
}

}  // namespace server
