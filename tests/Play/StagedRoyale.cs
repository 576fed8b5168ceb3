using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Shooter;

namespace Play;

/// <summary>Two players in a battle royale. The test can change their match on the server.</summary>
sealed class StagedRoyale : IAsyncDisposable
{
    const float kSpeed = 3;

    readonly TestServer mServer;
    readonly PlayedGame[] mGames;

    StagedRoyale(TestServer server, PlayedGame[] games)
    {
        mServer = server;
        mGames = games;
    }

    public Survivor Ann { get; private set; } = null!;
    public Survivor Bob { get; private set; } = null!;
    public string Log => string.Concat(mGames.Select(game => game.Log));

    public static async Task<StagedRoyale> StartAsync()
    {
        var server = await TestServer.StartAsync(speed: kSpeed, tune: ("royale", KeepQuiet));
        return new StagedRoyale(server, [await Start(1), await Start(2)]);

        Task<PlayedGame> Start(int seed) => PlayedGame.StartAsync(kSpeed, options: $"--seed {seed} --server localhost:{server.Port}:{server.RoomPort}");
    }

    /// <summary>
    /// Changes the rules: the storm comes late, players who are down can be revived for ten minutes, boxes and knocked-out fighters drop nothing, and all
    /// power-ups at the spawn points are grenades, for which the client shows no hint.
    /// </summary>
    static string KeepQuiet(string text)
    {
        const int tenMinutes = 600;
        var royale = JsonNode.Parse(text)!;
        foreach (string storm in (string[])["storm", "squadStorm"])
            foreach (var wave in royale[storm]!["waves"]!.AsArray()) wave!["wait"] = tenMinutes;
        royale["down"]!["bleedsOut"] = tenMinutes;
        royale["places"]!["weights"] = new JsonObject { [Powerup.GRENADE] = 1 };
        royale["fromKnockOut"]!["drops"] = 0;
        foreach (var (_, box) in royale["loot"]!["boxes"]!.AsObject()) box!["drops"] = 0;
        return royale.ToJsonString();
    }

    /// <summary>
    /// Enters the match, eliminates the bots and makes both players invincible. If they are in one squad, one invincible enemy is left, since the match would
    /// be over otherwise.
    /// </summary>
    public async Task Enter(string eventId)
    {
        await Task.WhenAll(mGames.Select(game => game.Wait("Home_Screen", seconds: 240)));
        await Task.WhenAll(mGames.Select(game => game.Do($"match {eventId}")));
        var players = await Task.WhenAll(mGames.Select(Survivor.InMatch));
        Ann = players[0];
        Bob = players[1];
        await Stage(match =>
        {
            var people = match.Fighters.Where(fighter => !fighter.Occupant.IsBot).ToList();
            bool areMates = people[0].SquadId == people[1].SquadId;
            // Squads start apart, so the farthest fighter is an enemy.
            var spared = areMates ? match.Fighters.MaxBy(fighter => (fighter.Position - people[0].Position).Length()) : null;
            foreach (var fighter in match.Fighters.ToList())
            {
                if (people.Contains(fighter) || fighter == spared) fighter.InvincibleUntil = DateTimeOffset.MaxValue;
                else match.TakeLife(fighter, by: null, PlayerHealth.Type.None);
            }
        });
    }

    /// <summary>Changes or checks the match on the server.</summary>
    public Task Stage(Action<RoyaleMatch> act) => mServer.VisitRooms(room =>
    {
        if (room is ActorRoom { Match: RoyaleMatch match }) act(match);
    });

    /// <summary>Changes or checks one player's fighter on the server.</summary>
    public async Task Stage(Survivor player, Action<RoyaleMatch, Fighter> act)
    {
        string name = await NameOf(player);
        await Stage(match =>
        {
            var ownFighter = match.Fighters.Single(fighter => fighter.Occupant.Account.Name == name);
            act(match, ownFighter);
        });
    }

    /// <summary>Waits until the first player's game shows the second player in a certain state. Both may be the same player.</summary>
    public static async Task Until(Survivor viewer, Survivor other, Func<JsonNode, bool> test, [CallerArgumentExpression(nameof(test))] string what = "")
    {
        string name = await NameOf(other);
        await viewer.Game.WaitForState(state => test(OtherIn(state)), what);

        JsonNode OtherIn(JsonObject state)
        {
            if (viewer == other) return state["me"]!;
            return state["players"]!.AsArray().Single(player => (string?)player!["name"] == name)!;
        }
    }

    public async ValueTask DisposeAsync()
    {
        foreach (var game in mGames) await game.DisposeAsync();
        await mServer.DisposeAsync();
    }

    static async Task<string> NameOf(Survivor player) => (string)(await player.Game.State())["me"]!["name"]!;
}
