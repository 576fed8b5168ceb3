using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Task = System.Threading.Tasks.Task;

namespace Server.Tests.Rooms;

/// <summary>Lets scripted players do what every classic match needs: meet in a room, begin, and walk.</summary>
static class ClassicScripts
{
    /// <summary>Longest step of a walk, in world units.</summary>
    const float kStep = 4;

    /// <summary>Signs players in, gathers them in a room that the first one hosts, and begins a match.</summary>
    public static async Task<ScriptedPlayer[]> Gather(TestRooms rooms, GameMode mode, params string[] names)
    {
        ScriptedPlayer[] players = await Task.WhenAll(names.Select(rooms.SignInAsync));
        players[0].HostGame(mode);
        await players[0].Until(() => players[0].Classic is not null, "hosting");
        foreach (ScriptedPlayer friend in players[1..]) friend.Join(players[0].Classic!.Code);
        await players[0].Until(() => players[0].Classic!.Players.Count == names.Length, "with friends");
        await Begin(players);
        return players;
    }

    /// <summary>Lets the first player, who must be the host, start a match, and waits until all are playing.</summary>
    public static async Task Begin(ScriptedPlayer[] players)
    {
        await players[0].Until(() => players[0].Classic!.GameStatus == GameStatus.LOBBY, "in the lobby");
        players[0].Send(RoomSendCommands.START_MATCH, new KeyValues());
        await Task.WhenAll(players.Select(async p =>
        {
            await p.Until(() => p.Classic?.GameStatus is GameStatus.MATCH_INIT or GameStatus.IN_ISLAND_INT, "loading");
            p.Send(RoomSendCommands.GAME_INIT, new KeyValues());
            await p.Until(() => p.Classic!.GameStatus is GameStatus.IN_PROGRESS or GameStatus.IN_ISLAND, "playing");
        }));
    }

    public static Player Me(ScriptedPlayer player) => Of(player, player);

    /// <summary>Returns what the reader's client knows about a player.</summary>
    public static Player Of(ScriptedPlayer reader, ScriptedPlayer who) => reader.Classic!.FindPlayer(TestAccounts.IdOf(who.Name))!;

    /// <summary>Walks in long steps, and repeats each until the server accepts it.</summary>
    public static async Task Walk(ScriptedPlayer player, MapLayout map, Vector2 to)
    {
        Position at = Me(player).Position!;
        var corners = new List<Vector2>();
        map.Walk.Find(new Vector2(at.GetPosX(), at.GetPosY()), to, corners);
        Vector2 place = corners[0];
        foreach (Vector2 corner in corners[1..])
            while (place != corner)
            {
                Vector2 way = corner - place;
                place = way.Length() <= kStep ? corner : place + Vector2.Normalize(way) * kStep;
                var step = new Position(place.X, place.Y, ventId: null, hiddenAtId: null, Direction.LEFT, (int)PlayerState.Walk);
                player.Send(RoomSendCommands.UPDATE_POSITION, step.ToSFS());
                await player.Until(() =>
                {
                    if (step.Equals(Me(player).Position)) return true;
                    player.Send(RoomSendCommands.UPDATE_POSITION, step.ToSFS());
                    return false;
                }, "allowed to walk");
            }
    }
}
