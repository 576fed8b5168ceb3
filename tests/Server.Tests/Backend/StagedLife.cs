using System.Text.Json;
using Api;
using Protocol.Rooms;
using ErrorCode = Api.ErrorCode;

namespace Server.Tests;

/// <summary>The account services with a single player, whose account a test changes step by step.</summary>
sealed class StagedLife : StagedBackend
{
    public const string kMe = "me";

    /// <summary>
    /// Cost ID of a purchase that isn't paid with money. Clients send a different ID for each currency of the game, but the server treats these IDs alike.
    /// </summary>
    public const string kCostId = "3";

    /// <summary>Number of places in a match that ranks its players.</summary>
    const int kPlaces = 12;

    public StagedLife()
    {
        The<AccountStore>().Run(store =>
        {
            var account = new Account { Id = kMe, ShortId = kMe, Username = kMe, DisplayName = kMe };
            store.Add(account);
            The<Records>().Begin(new PlayerCall(account, store, Began), new GameRegistrationRequest { GameId = "zun" });
        });
        // Fills `Record`.
        Do((_, _) => { });
    }

    /// <summary>Copy of the player's record after the last call of <see cref="Do"/>.</summary>
    public GameRecord Record { get; private set; } = null!;

    /// <summary>Result of the last purchase, or of another call if the test has stored it here.</summary>
    public ErrorCode Answer { get; set; }

    /// <summary>Brings the player's account up to date and changes it, as a call of the client would. Afterwards a second passes.</summary>
    public void Do(Action<PlayerCall, GameRecord> deed) => The<AccountStore>().Run(store =>
    {
        Account account = store.Find(kMe)!;
        The<Upkeep>().BringUpToDate(account, Now);
        deed(new PlayerCall(account, store, Now), account.Game!);
        // The name of a match contains the second in which it begins, so the next match gets another name.
        Wait(TimeSpan.FromSeconds(1));
        Record = Copy(account.Game!);
    });

    public static GameRecord Copy(GameRecord game) => JsonSerializer.Deserialize<GameRecord>(JsonSerializer.Serialize(game))!;

    public void Give(GameRecord game, string item, int quantity = 1) => The<Grants>().Give(game, [new Goods(item, quantity)], Now);

    /// <summary>Returns a purchase that <see cref="Do"/> can make. Its result is stored in <see cref="Answer"/>.</summary>
    /// <param name="slot">Index of the crate slot that the purchase is for; null for none.</param>
    public Action<PlayerCall, GameRecord> Buy(string item, string currency, int? slot = null) => (call, game) =>
    {
        var request = new MakePurchaseRequest { ItemId = item, Quantity = 1, Currency = currency, CostId = kCostId };
        if (slot is { } index) request.Context["slotIndex"] = new Value { IntValue = index };
        Answer = The<Purchases>().BuyOnce(call, game, request, new Grant());
    };

    public void Play(GameRecord game, MatchResult result, int kills = 0, bool quit = false, GameMode mode = GameMode.QUORREL, string eventId = "",
        int place = 0, double seconds = 180, int tasks = 2, bool isMvp = false)
    {
        string match = $"{game.Statistic(Protocol.PlayerStatistics.MATCHES)} {game.Matches.Count} {Now}";
        Assert.True(The<Matches>().Enter(game, new MatchStart(match, (int)mode, (int)GameMap.PUMBLE_WAR, eventId, [kMe]), Now));
        The<Matches>().End(game, new MatchOutcome
        {
            RoomMatchId = match,
            PlayerId = kMe,
            Mode = (int)mode,
            Map = (int)GameMap.PUMBLE_WAR,
            EventId = eventId,
            Rules = "rumble",
            Result = result,
            Quit = quit,
            Place = place,
            Places = place > 0 ? kPlaces : 0,
            Seconds = seconds,
            // The player is eliminated just before the end, and so doesn't get the pay for being alive at the end.
            SecondsAlive = seconds - 1,
            IsMvp = isMvp,
            Statistics = new Dictionary<string, int>
            {
                [MatchStats.KILLS] = kills,
                [MatchStats.ASSISTS] = kills,
                [MatchStats.DEATHS] = 2,
                [MatchStats.DAMAGE_DEALT] = 900 * kills,
                [MatchStats.TASKS] = tasks,
                [MatchStats.ROUNDS] = tasks,
            },
        }, Now);
    }
}
