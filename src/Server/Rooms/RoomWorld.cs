using Protocol;
using Protocol.Rooms;

namespace Server.Rooms;

/// <summary>What all rooms share: accounts, clock, tables and chance.</summary>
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

    /// <summary>The game's modes, in which a test may put rules of its own.</summary>
    public Dictionary<GameMode, ModeEntry> Modes { get; } = new(GameModes.All);

    /// <summary>For the rooms' own thread only.</summary>
    public Random Chance { get; } = seed is { } fixedSeed ? new Random(fixedSeed) : new Random();

    public Stragglers Stragglers { get; } = new(clock);

    public Turns Turns => field ??= new Turns(Chance);

    /// <summary>A new connection must name it, when the owner of the server has set one.</summary>
    public string ApiKey { get; init; } = "";

    /// <summary>Whether fights obey the developers' buttons for gifts.</summary>
    public bool TakesTestActions { get; init; }

    /// <summary>Whether a game of that version is too old to play here.</summary>
    public Func<string, bool> IsTooOld { get; set; } = _ => false;

    /// <summary>Matches in the playground begin with this game, for trying it out; none: with their first.</summary>
    public SquidGameType FirstGame { get; set; }

    /// <summary>Likewise the parties, by the game's id; empty: with any.</summary>
    public string FirstPartyGame { get; set; } = "";

    /// <summary>What guests are told at the door: by these numbers their game shows what a win brings and how long a rental lasts.</summary>
    public KeyValues HouseRules => field ??= new KeyValues(4)
        .PutUtf("rewards", Content.Rules.Tell<RewardRules>()).PutUtf("players", Content.Rules.Tell<AccountRules>())
        .PutUtf("events", Content.Rules.Tell<EventStakes>()).PutUtf("crates", Content.Rules.Tell<CrateRow>());

    public DateTimeOffset Now => Clock.Steady;

    /// <summary>What a bad line is forgiven.</summary>
    public LobbyRules.LineRules Line => Lobby.Line.At(Clock.Speed);

    /// <summary>Hears of each deed that came sooner than its player can have done it.</summary>
    public Action<string>? Disbelieved { get; set; }

    /// <summary>When somebody can have begun what his line tells only now: after a pause it may bring beginning and end together.</summary>
    public DateTimeOffset BeganAt(Visitor? visitor)
    {
        double heldBack = visitor?.Hearing.HeldBack(Now).TotalSeconds ?? 0;
        return Now - TimeSpan.FromSeconds(Math.Min(heldBack, Line.Pause));
    }
}
