using Protocol;
using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>
/// Reports the beginning of a match to the accounts, and sends each client what concerns only its player: that the match has begun, and the result.
/// If everybody got these messages, each client would take them for its own.
/// </summary>
static class MatchMessages
{
    /// <summary>
    /// Reports the beginning of the match to the accounts, and evicts players who can't pay its fee. Disconnected players are left out, since they may
    /// never see the match.
    /// </summary>
    public static void ReportStart(ActorRoom room) => ReportStart(room, [.. room.People.Where(o => !o.IsSpectator && o.Visitor is not null)]);

    static void ReportStart(ActorRoom room, List<Occupant> players)
    {
        players.ForEach(player => player.HasBegun = true);
        string[] ids = [.. players.Select(player => player.Account.Id)];
        var match = new MatchStart(room.Settings.MatchId, (int)room.Plan.Mode, (int)room.Plan.Map, room.Plan.EventId, ids)
        {
            BotIds = [.. room.Players.Where(player => player.IsBot).Select(player => player.Account.Id)],
        };
        room.Loop.Await(room.World.Accounts.MatchStartedAsync(match), unpaid =>
        {
            foreach (Occupant player in players.FindAll(player => unpaid.Contains(player.Account.Id))) room.SendHome(player, Admission.NoTicket);
        });
    }

    /// <summary>Tells a player's client that the match has begun, and forgets the player's result of an earlier one.</summary>
    public static void SendStart(ActorRoom room, Occupant player, int players)
    {
        SendOnlyTo(room, player, Ids.MATCH_START, DescribeMatch(room, player, players));
        player.Deeds = null;
    }

    /// <summary>
    /// Tells the client of a player who reconnects that the match is running. If the match has already ended for the player, the client also gets their result
    /// again. If the player was disconnected when the match began, their start is reported to the accounts now.
    /// </summary>
    public static void SendRejoin(ActorRoom room, Occupant player, int players)
    {
        if (!player.HasBegun) ReportStart(room, [player]);
        SendOnlyTo(room, player, Ids.CUSTOM_DATA_MATCH_REJOIN, DescribeMatch(room, player, players));
        if (player.Deeds is { } result) SendOnlyTo(room, player, Ids.MATCH_END, result);
    }

    static KeyValues DescribeMatch(ActorRoom room, Occupant player, int players) => new KeyValues(capacity: 7)
        .PutUtf("mid", room.Settings.MatchId)
        .PutInt("mode", (int)room.Plan.Mode)
        .PutInt("map", (int)room.Plan.Map)
        .PutInt("players", players)
        .PutUtf("hid", player.Hero.BaseId)
        .PutInt("hlvl", player.Hero.Level)
        .PutBool("isPublic", room.IsPublic);

    /// <summary>A player's result, by the names that missions and clients know.</summary>
    /// <param name="place">Rank of the player's squad, from 1 for the winner; 0 if the mode doesn't rank squads.</param>
    public static Dictionary<string, int> ResultStatistics(ActorRoom room, MatchResult result, int place, bool isMvp) => new()
    {
        [MatchStats.WON] = result == MatchResult.Win ? 1 : 0,
        [MatchStats.MVP] = isMvp ? 1 : 0,
        [MatchStats.PLACE] = place,
        [MatchStats.SQUAD_PLACE] = place,
        [MatchStats.MODE] = (int)room.Plan.Mode,
        [MatchStats.MAP] = (int)room.Plan.Map,
        [MatchStats.IS_PUBLIC] = room.IsPublic ? 1 : 0,
    };

    public static void SendResult(ActorRoom room, Occupant player, string messageId, KeyValues result)
    {
        player.Deeds = result;
        SendOnlyTo(room, player, messageId, result);
    }

    static void SendOnlyTo(ActorRoom room, Occupant player, string id, KeyValues data)
    {
        if (player.Visitor is not { } visitor) return;
        // This message doesn't wait for the next step, so earlier changes are sent before it.
        room.State.Flush();
        var comp = new Comp { Type = Types.CUSTOM_DATA, Id = id, Data = new CustomData(data) };
        // The message has the form of a change to the room's state, in which the player's actor gets a new component.
        KeyValues actor = new KeyValues(capacity: 3)
            .PutUtf("t", player.Actor.Type)
            .PutUtf("i", player.Id)
            .PutObjects("n", RoomState.CompObject(comp));
        visitor.Send(AcsContract.DIFF, new KeyValues(capacity: 1).PutObjects("u", actor));
    }
}
