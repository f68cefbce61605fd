#pragma once
#include "Item.pb.h"
#include "battle.pb.h"
#include "character.pb.h"
#include "resources.pb.h"
#include "server/Player.h"
#include "server/machinery/Session.h"
#include "soldier.pb.h"

namespace server {

// What a player has, each part as the message that carries it whole.
RuvEntity::CMD_CRT_STC_BASEINFO baseInfo(const Player& player);
RuvEntity::CMD_RESOURCE_STC_INFO resources(const Player& player);
RuvEntity::CMD_STAMINA_STC_SENDSTAMINAINFO stamina(const Player& player);
RuvEntity::CMD_VIP_STC_BASEINFO vip(const Player& player);
RuvEntity::CMD_ITEM_STC_BAGINFO bag(const Player& player);
enum class SoldierUpdate { changed, added, whole };
RuvEntity::CMD_SOLR_STC_SOLDIERINFO soldiers(const std::vector<Soldier>& list, SoldierUpdate kind);
RuvEntity::CMD_CRT_STC_EQUIPMENT equipment(const Player& player);
enum class SkillUpdate { whole, changed };
RuvEntity::CMD_CRT_STC_SKILL skills(const std::vector<int>& list, SkillUpdate kind);
RuvEntity::CMD_CRT_STC_SKILL_POINT skillPoints(const Player& player);
RuvEntity::CMD_CRT_STC_TalentSKILL talents(const Player& player);
RuvEntity::CMD_BATTLE_STC_FORMATION formation(const Player& player);
RuvEntity::CMD_CRT_STC_CURRENTGUIDES guides(const Player& player);

// In as many messages as they need.
void sendSoldiers(Session& session, const std::vector<Soldier>& list, SoldierUpdate kind);

// All of it, and the sign that it is complete.
void sendPlayerData(Session& session, Player& player);

}  // namespace server
