using Protocol;
using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>What all rooms share, such as the accounts, the clock and the rules.</summary>
public sealed class RoomWorld(IAccounts accounts, ServerClock clock, GameContent content, int? seed = null)
{
    public IAccounts Accounts { get; } = accounts;
    public ServerClock Clock { get; } = clock;
    public GameContent Content { get; } = content;
    public Bills Bills { get; init; } = new(clock);
    public LobbyRules Lobby { get; set; } = content.Rules.Read<LobbyRules>();
    public WordFilter Words { get; } = content.Config<WordFilter>("jsons/wordfilter");
    public EventBook Events { get; } = new(content);
    public SquadBook Squads { get; } = new(content);
    public HeroBook Heroes { get; } = new(content);
    public PetBook Pets { get; } = new(content);

    /// <summary>The game's modes. Tests may replace their rules.</summary>
    public Dictionary<GameMode, ModeEntry> Modes { get; } = new(GameModes.All);

    /// <summary>Random numbers, for the rooms' own thread only.</summary>
    public Random Chance { get; } = seed is { } fixedSeed ? new Random(fixedSeed) : new Random();

    public SlowClients SlowClients { get; } = new(clock);

    public BotRotation Turns => field ??= new BotRotation(Chance);

    /// <summary>Key that clients must send to sign in; empty if the owner of the server has set none.</summary>
    public string ApiKey { get; init; } = "";

    /// <summary>True if shooter matches accept the developers' commands that take and use power-ups.</summary>
    public bool TakesTestActions { get; init; }

    /// <summary>Whether a client of this version is too old to play here.</summary>
    public Func<string, bool> IsTooOld { get; set; } = _ => false;

    /// <summary>
    /// For testing: the game with which playground matches begin. On the island, it wins every vote in which it is offered. NONE for the usual course.
    /// </summary>
    public SquidGameType FirstGame { get; set; }

    /// <summary>For testing: id of the game with which party matches begin; empty for any.</summary>
    public string FirstPartyGame { get; set; } = "";

    /// <summary>Rules that clients get when they sign in, for example what a win brings and how long a rental lasts.</summary>
    public KeyValues HouseRules => field ??= new KeyValues(capacity: 4)
        .PutUtf("rewards", Content.Rules.WriteForClients<RewardRules>()).PutUtf("players", Content.Rules.WriteForClients<AccountRules>())
        .PutUtf("events", Content.Rules.WriteForClients<EventStakes>()).PutUtf("crates", Content.Rules.WriteForClients<CrateRow>());

    public DateTimeOffset Now => Clock.Steady;

    /// <summary>Delays that the server tolerates from a bad connection.</summary>
    public LobbyRules.LineRules Line => Lobby.Line.At(Clock.Speed);

    /// <summary>Called with a description of each walk, shot or task that a player can't have done so soon or from so far away.</summary>
    public Action<string>? Disbelieved { get; set; }

    /// <summary>
    /// Earliest time at which a player can have begun an action that arrives now. After a gap, a connection may deliver the beginning and the end of
    /// the action together.
    /// </summary>
    public DateTimeOffset BeganAt(Visitor? visitor)
    {
        double heldBack = visitor?.Gaps.DelayAt(Now).TotalSeconds ?? 0;
        return Now - TimeSpan.FromSeconds(Math.Min(heldBack, Line.Pause));
    }
}
