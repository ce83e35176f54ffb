// What the local services answer. Each subsystem keeps its endpoints in a file of its own, which makes its tables and
// says what happens on which address; it is named twice below.
//
//   void AddLetters(Server& server) {
//     server.GetDatabase().Run("CREATE TABLE IF NOT EXISTS letters (id TEXT PRIMARY KEY, text TEXT)");
//     server.On("GET", "/letters/{id}", [&](const Call& call) -> Reply {
//       auto rows = server.GetDatabase().Run("SELECT text FROM letters WHERE id = ?", {call.Field("id")});
//       if (rows.empty()) throw ServiceError(404, "there is no such letter");
//       return engine::ToJson(Letter{rows[0].Text(0)});
//     });
//   }
#pragma once
#include "services/Server.h"

namespace services {

void AddAssetBundles(Server& server);   // art and sounds in files, and single pictures
void AddAnalytics(Server& server);      // events and counters, and what they tell of players
void AddClubs(Server& server);          // who plays together with whom
void AddControl(Server& server);        // how a running program is told to misbehave
void AddGifts(Server& server);          // messages between players, as older games send them
void AddInventory(Server& server);      // what every player owns
void AddLeagues(Server& server);        // clubs against each other, week after week
void AddLegalPages(Server& server);     // what a player agrees to, for his browser
void AddMessages(Server& server);       // players' inboxes
void AddNetworkStatus(Server& server);  // "are you there?" and the time
void AddPlayers(Server& server);        // signing in
void AddPurchases(Server& server);      // paying for real money, and the store that takes it
void AddReferenceData(Server& server);  // the tables of the game, and which of them have changed
void AddReferrals(Server& server);      // who invited whom
void AddScoreboards(Server& server);    // who is how good at what
void AddSocialNetwork(Server& server);  // another maker's network, where players may have friends
void AddSupport(Server& server);        // letters to support, and players who leave
void AddTeams(Server& server);          // who plays for which team in an event
void AddTestGroups(Server& server);     // who sees which side of an A/B test

inline constexpr void (*kEndpoints[])(Server&) = {
    AddAssetBundles, AddAnalytics,     AddClubs,         AddControl, AddGifts,      AddInventory,     AddLeagues,
    AddLegalPages,   AddMessages,      AddNetworkStatus, AddPlayers, AddPurchases,  AddReferenceData, AddReferrals,
    AddScoreboards,  AddSocialNetwork, AddSupport,       AddTeams,   AddTestGroups,
};

}  // namespace services
