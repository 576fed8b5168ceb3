using Protocol;
using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>
/// What a player's program alone hears of a match: that it began and what he did in it.
/// Told to everybody, each program would take these words for its own.
/// </summary>
static class MatchWords
{
    /// <summary>The accounts learn who plays. Who has lost his line in the lobby may never see the match.</summary>
    public static void MatchBegan(ActorRoom room) => Enter(room, [.. room.People.Where(o => !o.IsSpectator && o.Visitor is not null)]);

    static void Enter(ActorRoom room, List<Occupant> players)
    {
        players.ForEach(player => player.HasBegun = true);
        string[] ids = [.. players.Select(player => player.Account.Id)];
        var match = new MatchStart(room.Settings.MatchId, (int)room.Plan.Mode, (int)room.Plan.Map, room.Plan.EventId, ids)
        {
            Company = [.. room.Players.Where(player => player.IsBot).Select(player => player.Account.Id)],
        };
        room.Loop.Await(room.World.Accounts.MatchStartedAsync(match), unpaid =>
            players.FindAll(player => unpaid.Contains(player.Account.Id)).ForEach(player => room.SendHome(player, Admission.NoTicket)));
    }

    /// <summary>The word on which a player's program registers the match. Who comes back after its end hears of that too.</summary>
    public static void Begin(ActorRoom room, Occupant player, int players, bool isBack = false)
    {
        if (isBack && !player.HasBegun) Enter(room, [player]);
        TellAlone(room, player, isBack ? Ids.CUSTOM_DATA_MATCH_REJOIN : Ids.MATCH_START, new KeyValues(8)
            .PutUtf("mid", room.Settings.MatchId)
            .PutInt("mode", (int)room.Plan.Mode)
            .PutInt("map", (int)room.Plan.Map)
            .PutInt("players", players)
            .PutUtf("hid", player.Hero.BaseId)
            .PutInt("hlvl", player.Hero.Level)
            .PutBool("isPublic", room.IsPublic));
        if (!isBack) player.Deeds = null;
        else if (player.Deeds is { } deeds) TellAlone(room, player, Ids.MATCH_END, deeds);
    }

    /// <summary>How a match went for somebody, by the words that missions and his program know.</summary>
    public static Dictionary<string, int> Fate(ActorRoom room, MatchResult result, int place, bool isMvp) => new()
    {
        [MatchStats.WON] = result == MatchResult.Win ? 1 : 0,
        [MatchStats.MVP] = isMvp ? 1 : 0,
        [MatchStats.PLACE] = place,
        [MatchStats.SQUAD_PLACE] = place,
        [MatchStats.MODE] = (int)room.Plan.Mode,
        [MatchStats.MAP] = (int)room.Plan.Map,
        [MatchStats.IS_PUBLIC] = room.IsPublic ? 1 : 0,
    };

    public static void End(ActorRoom room, Occupant player, string word, KeyValues deeds)
    {
        player.Deeds = deeds;
        TellAlone(room, player, word, deeds);
    }

    static void TellAlone(ActorRoom room, Occupant player, string id, KeyValues data)
    {
        if (player.Visitor is not { } visitor) return;
        room.State.Flush();
        var comp = new Comp { Type = Types.CUSTOM_DATA, Id = id, Data = new CustomData(data) };
        visitor.Send(AcsContract.DIFF, new KeyValues(1).PutObjects("u", new KeyValues(3)
            .PutUtf("t", player.Actor.Type).PutUtf("i", player.Id).PutObjects("n", RoomState.CompObject(comp))));
    }
}
