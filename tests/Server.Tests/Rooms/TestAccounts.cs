using System.Collections.Concurrent;
using System.Text.Json;
using Protocol;

namespace Server.Tests.Rooms;

/// <summary>Accounts without a backend: a token is the player's name.</summary>
sealed class TestAccounts(GameContent content) : IAccounts
{
    public ConcurrentBag<MatchStart> Started { get; } = [];
    public ConcurrentBag<MatchOutcome> Ended { get; } = [];

    /// <summary>Results of eliminated players, reported while their match still runs.</summary>
    public ConcurrentBag<MatchOutcome> Out { get; } = [];

    /// <summary>IDs of the players' heroes, by the players' names. Players who aren't listed fight as Rocco.</summary>
    public ConcurrentDictionary<string, string> Heroes { get; } = [];

    /// <summary>IDs of the items that every player owns, besides the super weapon of their hero.</summary>
    public List<string> Owned { get; } = [];

    /// <summary>Statistics that every player begins with.</summary>
    public Dictionary<string, int> Statistics { get; } = [];

    /// <summary>Names of the friends that every player has.</summary>
    public string[] Friends { get; set; } = ["Ann", "Bob", "Cleo"];

    /// <summary>Names of the bots; null for those of `content/rules/people.json`.</summary>
    public IReadOnlyList<string>? Crowd { get; set; }

    /// <summary>IDs of players who can't pay the fee of an event.</summary>
    public ConcurrentBag<string> Broke { get; } = [];
    public ConcurrentBag<string> Banned { get; } = [];

    /// <summary>How often an account or the list of bots was requested. These requests fail while <see cref="IsBusy"/> is true.</summary>
    public int Finds, Gatherings;
    public bool IsBusy { get; set; }

    /// <summary>Whether <see cref="FindAsync"/> finds any accounts.</summary>
    public bool HasRecords { get; set; }

    public static string IdOf(string name) => "id" + name.ToLowerInvariant();

    /// <summary>Reverses <see cref="IdOf"/>: "idann" becomes "Ann".</summary>
    static string NameOf(string id) => id[2..3].ToUpperInvariant() + id[3..];

    public Task<RoomPlayer?> SignInAsync(string sessionToken) =>
        Task.FromResult(sessionToken.Length == 0 ? null : Player(sessionToken, Heroes.GetValueOrDefault(sessionToken, "IGS-1")));

    public Task<RoomPlayer?> SignInToVoiceAsync(string voiceToken) => SignInAsync(voiceToken);

    public Task<RoomPlayer?> FindAsync(string playerId)
    {
        Finds++;
        if (IsBusy) return Task.FromException<RoomPlayer?>(new IOException("busy"));
        return HasRecords ? SignInAsync(NameOf(playerId)) : Task.FromResult<RoomPlayer?>(null);
    }

    public Task<IReadOnlyList<RoomPlayer>> GetBotsAsync()
    {
        Gatherings++;
        if (IsBusy) return Task.FromException<IReadOnlyList<RoomPlayer>>(new IOException("busy"));
        if (Crowd is not null) return Task.FromResult<IReadOnlyList<RoomPlayer>>([.. Crowd.Select(name => Player(name))]);
        var people = new List<RoomPlayer>();
        foreach (JsonElement row in content.Rules.Find("people").GetProperty("people").EnumerateArray())
        {
            RoomPlayer bot = Player(row.GetProperty("name").GetString()!, "IGS-" + row.GetProperty("hero").GetInt32());
            var statistics = new Dictionary<string, int> { [PlayerStatistics.TROPHIES] = row.GetProperty("trophies").GetInt32() };
            people.Add(bot with { Statistics = statistics });
        }
        return Task.FromResult<IReadOnlyList<RoomPlayer>>(people);
    }

    public Task<Admission> AdmitAsync(RoomPlayer player, string eventId)
    {
        if (Banned.Contains(player.Id)) return Task.FromResult(Admission.Banned);
        bool hasNoTicket = eventId.Length > 0 && Broke.Contains(player.Id);
        return Task.FromResult(hasNoTicket ? Admission.NoTicket : Admission.Welcome);
    }

    public Task<IReadOnlyList<string>> MatchStartedAsync(MatchStart match)
    {
        Started.Add(match);
        return Task.FromResult<IReadOnlyList<string>>([.. match.PlayerIds.Where(id => match.EventId.Length > 0 && Broke.Contains(id))]);
    }

    public Task MatchEndedAsync(MatchOutcome outcome)
    {
        Ended.Add(outcome);
        return Task.CompletedTask;
    }

    public Task PlayerEliminatedAsync(MatchOutcome outcome)
    {
        Out.Add(outcome);
        return Task.CompletedTask;
    }

    public Task MatchBrokenOffAsync(IReadOnlyList<string> playerIds) => Task.CompletedTask;

    readonly ConcurrentDictionary<string, KeptParty?> mParties = [];
    string[] mParted = [];

    public Task<IReadOnlyDictionary<string, KeptParty>> PartiesAsync() =>
        Task.FromResult<IReadOnlyDictionary<string, KeptParty>>(
            mParties.Where(kept => kept.Value is not null).ToDictionary(kept => kept.Key, kept => kept.Value!));

    public Task KeepPartyAsync(string code, KeptParty? party)
    {
        mParties[code] = party;
        return Task.CompletedTask;
    }

    /// <summary>Takes over the saved parties of earlier accounts, as after a restart of the server.</summary>
    public void Learn(TestAccounts before)
    {
        foreach (var (code, party) in before.mParties) mParties[code] = party;
    }

    public event Action<string, string>? SignedInOnlyOn { add { } remove { } }

    public event TiesChangedHandler? TiesChanged;

    public event Action<string>? Poked { add { } remove { } }

    public event Action<string, long>? LineForgotten { add { } remove { } }
    public Task<string> InviteAsync(string bot, string playerId, string room, string link) => Task.FromResult($"{room}_{bot}_{playerId}");
    public Task SettleInvitationAsync(string bot, string signature) => Task.CompletedTask;
    public Task<IReadOnlyList<(string Bot, string Signature)>> LetBotsAnswerAsync(string playerId) => Task.FromResult<IReadOnlyList<(string, string)>>([]);
    public Task<IReadOnlyDictionary<string, long>> GetBotsLastSeenAsync() => Task.FromResult<IReadOnlyDictionary<string, long>>(new Dictionary<string, long>());
    public Task SaveBotsLastSeenAsync(IReadOnlyDictionary<string, long> seen) => Task.CompletedTask;

    public void Befriend(string player, string friend)
    {
        Friends = [.. Friends, friend];
        TiesChanged?.Invoke(IdOf(player), hasNewOwnLists: true);
    }

    /// <summary>Makes two players strangers, as if one had blocked the other. Only the first player's change is reported to the rooms.</summary>
    public void Part(string first, string second)
    {
        mParted = [IdOf(first), IdOf(second)];
        TiesChanged?.Invoke(IdOf(first), hasNewOwnLists: true);
    }

    /// <summary>If set, the next call of <see cref="TiesOfAsync"/> waits until this is completed. The returned friends may then be outdated.</summary>
    public TaskCompletionSource? Slow;

    /// <summary>Returns the same friends for every player, except for the two whom <see cref="Part"/> has separated.</summary>
    public async Task<ChatTies> TiesOfAsync(string playerId)
    {
        HashSet<string> blocked = mParted.Contains(playerId) ? [.. mParted.Where(id => id != playerId)] : [];
        var ties = new ChatTies(Friends.Select(IdOf).Except(blocked).ToHashSet(), blocked);
        TaskCompletionSource? slow = Interlocked.Exchange(ref Slow, null);
        if (slow is not null) await slow.Task;
        return ties;
    }

    public Task<IReadOnlyList<ChatLine>> LinesOfAsync(string channel) => Task.FromResult<IReadOnlyList<ChatLine>>([]);
    public Task<ChatLine?> KeepAsync(string channel, KeyValues message, string writer) => Task.FromResult<ChatLine?>(new ChatLine(Number: 1, message));

    RoomPlayer Player(string name, string hero = "IGS-1") => new()
    {
        Id = IdOf(name),
        ShortId = name.ToUpperInvariant(),
        Name = name,
        // The hero has level 2.
        Equipped = new Dictionary<string, string> { ["hero"] = hero + "-2", ["color"] = "3" },
        Statistics = new Dictionary<string, int>(Statistics),
        // The super weapon is the hero's second one: WPN-1-2 for the hero IGS-1.
        Owned = new HashSet<string>(Owned) { "WPN-" + hero[4..] + "-2" },
    };
}
