#include "quests/kinds.h"

#include "engine/enum_table.h"

namespace {
struct Row {
    QuestKind id;
    std::string_view name;  // in saved levels, and as players read it
    const QuestRules* rules;
};
constexpr QuestRules nothing{.onStreet = false, .needsGiver = false};
constexpr EnumTable<QuestKind, Row> rows({
    {QuestKind::none, "", &nothing},
    {QuestKind::race, "Race", &race_quest},
    {QuestKind::taxi, "Taxi", &taxi_quest},
    {QuestKind::lostItem, "Lost Item", &lost_item_quest},
    {QuestKind::escort, "Escort", &escort_quest},
    {QuestKind::vehicleDelivery, "Vehicle Delivery", &delivery_quest},
});
}  // namespace

const QuestRules& quest_rules(QuestKind kind) { return *rows[kind].rules; }

std::string_view name_of(QuestKind kind) { return rows[kind].name; }
