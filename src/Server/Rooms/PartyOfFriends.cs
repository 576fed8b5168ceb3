namespace Server.Rooms;

/// <summary>
/// Friends who play together: the members of the party, the leaders of its rooms and the players whom they have kicked. A party outlives its rooms and a
/// restart of the server.
/// </summary>
public sealed class PartyOfFriends
{
    /// <summary>Greatest number of room codes that a party keeps. Without a limit, somebody could fill the server's memory.</summary>
    const int kMostCodes = 20;

    readonly List<string> mCodes = [];

    /// <summary>Id of the leader in each of the party's rooms, by room code.</summary>
    readonly Dictionary<string, string> mLeaders = [];

    /// <summary>Since when others have been in a room without its leader, by room code.</summary>
    readonly Dictionary<string, DateTimeOffset> mLeaderIsAwaySince = [];

    /// <summary>
    /// Members by id, and when each was last here as a player. The default value stands for members who have only watched, or who haven't been here since this
    /// party was split off from another one.
    /// </summary>
    readonly Dictionary<string, DateTimeOffset> mMembers = [];

    /// <summary>Ids of the members who have only watched.</summary>
    readonly HashSet<string> mSpectators = [];

    /// <summary>Kicked players and the leader who has kicked each. A kick counts only where that leader leads.</summary>
    readonly HashSet<(string Who, string By)> mKicked = [];

    /// <summary>Id of the host of the party's last match; null if there was none, or if that host has lost the lead of a room since.</summary>
    string? mLedLast;

    public PartyOfFriends(string code) => mCodes.Add(code);

    public PartyOfFriends(string code, KeptParty kept) : this(code)
    {
        mCodes.AddRange(kept.AlsoAt ?? []);
        mLeaders = new(kept.Openers);
        // Older versions saved only the leader of the first room, and this leader's kicks in PutOut.
        if (kept.Leader is not null) mLeaders.TryAdd(code, kept.Leader);
        mLedLast = kept.LedLast;
        foreach (string id in kept.Members) mMembers[id] = kept.LastThere.GetValueOrDefault(id);
        mSpectators.UnionWith(kept.Spectators);
        if (kept.Leader is not null) mKicked.UnionWith(kept.PutOut.Select(who => (who, kept.Leader)));
        foreach (var (leaderId, kicked) in kept.PutOutBy) mKicked.UnionWith(kicked.Select(who => (who, leaderId)));
    }

    /// <summary>Code of the party's first room, under which the server saves the party.</summary>
    public string FirstCode => mCodes[0];

    /// <summary>True if the party has changed since it was last saved.</summary>
    public bool HasNews { get; private set; }

    /// <summary>True if the party has members, so that it is worth saving.</summary>
    public bool HasMembers => mMembers.Count > 0;

    /// <summary>Code and plan of the party's own room from which it last went to a public one; the default value if it never did.</summary>
    public (string Code, RoomPlan Plan) WentOutFrom { get; set; }

    /// <summary>Members who are still at the results of a match. They would miss a match that begins now.</summary>
    public IReadOnlyList<RoomPlayer> AtResults { get; private set; } = [];

    /// <summary>Returns what has to be saved of the party, and marks the party as saved.</summary>
    public KeptParty Keep()
    {
        HasNews = false;
        return ToKeptParty();
    }

    /// <summary>Adds the code of a new room. If there are too many codes then, the party loses one of its oldest.</summary>
    public void AddCode(string code)
    {
        if (HasCode(code)) return;
        if (mCodes.Count == kMostCodes)
        {
            // The first code stays, since the party is saved under it.
            LoseLeaderAt(mCodes[1]);
            mCodes.RemoveAt(1);
        }
        mCodes.Add(code);
        HasNews = true;
    }

    public bool HasCode(string code) => mCodes.Contains(code);

    public bool HasOneRoom => mCodes.Count == 1;

    /// <summary>Makes the player who has opened a room its leader.</summary>
    /// <param name="kicked">Ids of all players whom the leader has kicked, also from other parties.</param>
    public void OpenedBy(RoomPlayer account, string code, IEnumerable<string> kicked)
    {
        mLeaders[code] = account.Id;
        mKicked.UnionWith(kicked.Select(who => (who, account.Id)));
        HasNews = true;
    }

    /// <summary>Creates a party of its own for the room with this code. This party loses the code. Both keep all members and kicks.</summary>
    public PartyOfFriends SplitOff(string code)
    {
        // LastThere starts empty: members who aren't in this room now were last with the other party.
        KeptParty kept = ToKeptParty() with { Leader = LeaderAt(code), AlsoAt = [], LastThere = [] };
        var own = new PartyOfFriends(code, kept) { HasNews = true };
        mCodes.Remove(code);
        HasNews = true;
        return own;
    }

    /// <summary>True if the two were one party before a split. Both still know the leaders of the rooms from that time.</summary>
    public bool WasOneWith(PartyOfFriends other) => mLeaders.Keys.Any(other.mLeaders.ContainsKey);

    /// <summary>Notes that these players begin a match together. Nobody waits any longer for members who are still at the results.</summary>
    /// <param name="host">The host, whose kicks of these players are lifted; null if the host is disconnected.</param>
    public void PlayTogether(IReadOnlyList<RoomPlayer> players, RoomPlayer? host, DateTimeOffset now)
    {
        Meet(players, now);
        AtResults = [];
        if (host is null) return;
        foreach (RoomPlayer player in players) LiftKick(host.Id, player.Id);
        if (host.Id == mLedLast) return;
        mLedLast = host.Id;
        HasNews = true;
    }

    public void StayAtResults(IEnumerable<RoomPlayer> players) => AtResults = [.. AtResults, .. players];

    public void LeaveResults(string id)
    {
        if (AtResults.Any(player => player.Id == id)) AtResults = [.. AtResults.Where(player => player.Id != id)];
    }

    /// <summary>Id of the leader in the room with this code; null if there is none. The leader's kicks count there even while the leader is away.</summary>
    public string? LeaderAt(string code) => mLeaders.GetValueOrDefault(code);

    /// <summary>
    /// Chooses the host of a room: its leader or, while the leader is away, a stand-in. A leader who stays away for too long loses the room to the
    /// stand-in. Also makes all candidates members of the party.
    /// </summary>
    /// <param name="code">Code of the room.</param>
    /// <param name="candidates">Players who could be host, in the order in which they came. In an actor room without players, these are the spectators.</param>
    /// <param name="hostSoFar">The host until now; null if there was none.</param>
    /// <param name="maxAbsence">Seconds for which the room waits for its leader.</param>
    public T? ChooseHost<T>(string code, IReadOnlyList<T> candidates, T? hostSoFar, DateTimeOffset now, double maxAbsence) where T : class, IRoomGuest
    {
        if (candidates.Count == 0) return null;
        AddMembers(candidates, now);
        // Comes before the choice of the stand-in: leaders who return too late are no longer preferred for having been host of the last match.
        if (IsLeaderAwayTooLong(code, now, maxAbsence)) LoseLeaderAt(code);

        T hostOrFirst = hostSoFar is not null && candidates.Contains(hostSoFar) ? hostSoFar : candidates[0];
        // The host of the last match is the first choice, since they may only have stayed at the results for longer than the others.
        T standIn = Find(mLedLast) ?? hostOrFirst;
        // A room that never had a leader, or has just lost its leader, gets the stand-in as its new one.
        bool hasLeader = mLeaders.ContainsKey(code);
        if (!hasLeader) mLeaders[code] = standIn.Account.Id;

        if (Find(LeaderAt(code)) is { } leader)
        {
            mLeaderIsAwaySince.Remove(code);
            return leader;
        }
        // Keeps the earlier time if the leader was away already.
        mLeaderIsAwaySince.TryAdd(code, now);
        return standIn;

        T? Find(string? id) => candidates.FirstOrDefault(guest => guest.Account.Id == id);
    }

    void AddMembers(IEnumerable<IRoomGuest> guests, DateTimeOffset now)
    {
        foreach (IRoomGuest guest in guests)
        {
            if (guest.IsSpectator) AddSpectator(guest.Account);
            else Meet([guest.Account], now);
        }
    }

    bool IsLeaderAwayTooLong(string code, DateTimeOffset now, double maxAbsence) =>
        mLeaderIsAwaySince.TryGetValue(code, out DateTimeOffset since) && since.AddSeconds(maxAbsence) < now;

    public bool Has(RoomPlayer account) => Has(account.Id);

    public bool Has(string id) => mMembers.ContainsKey(id);

    /// <summary>Whether the player is a member who hasn't only watched.</summary>
    public bool HasAsPlayer(RoomPlayer account) => Has(account) && !mSpectators.Contains(account.Id);

    /// <summary>When the player was last here. The default value if that isn't known, or if the player has only watched.</summary>
    public DateTimeOffset LastThere(RoomPlayer account) => mMembers.GetValueOrDefault(account.Id);

    public IEnumerable<string> KickedBy(string leaderId) => mKicked.Where(kick => kick.By == leaderId).Select(kick => kick.Who);

    public bool HasKicked(RoomPlayer account, string? leaderId) => leaderId is not null && mKicked.Contains((account.Id, leaderId));

    /// <summary>Removes a kicked player from the party. If the player led the room with this code, it loses its leader.</summary>
    /// <param name="leaderId">Id of the leader who has kicked the player; null after a vote.</param>
    public void Kick(RoomPlayer account, string code, string? leaderId)
    {
        mMembers.Remove(account.Id);
        mSpectators.Remove(account.Id);
        if (LeaderAt(code) == account.Id) LoseLeaderAt(code);
        LeaveResults(account.Id);
        HasNews = true;
        if (leaderId is not null) mKicked.Add((account.Id, leaderId));
    }

    public void LiftKick(string leaderId, string playerId)
    {
        if (mKicked.Remove((playerId, leaderId))) HasNews = true;
    }

    /// <summary>Decides what happens to a player, spectator or bot after a match.</summary>
    public AfterMatch Next(IRoomGuest guest, bool isPublic)
    {
        if (guest.IsBot) return AfterMatch.Leaves;
        if (guest.IsSpectator)
        {
            bool mayPlay = !isPublic || Has(guest.Account);
            return mayPlay && guest.CameTooLate ? AfterMatch.BecomesPlayer : AfterMatch.Watches;
        }
        // The seat of a disconnected player isn't kept beyond the match.
        if (guest.Visitor is null) return AfterMatch.Leaves;
        if (guest.WantsReplay) return AfterMatch.Plays;
        return isPublic ? AfterMatch.Leaves : AfterMatch.StaysAtResults;
    }

    /// <summary>Notes that these players are here, and makes them members if they aren't yet.</summary>
    public void Meet(IEnumerable<RoomPlayer> players, DateTimeOffset now)
    {
        foreach (RoomPlayer player in players)
        {
            mMembers[player.Id] = now;
            mSpectators.Remove(player.Id);
        }
        HasNews = true;
    }

    /// <summary>Makes a spectator a member, if they aren't yet. Rooms that the spectator opens don't become rooms of the party.</summary>
    public void AddSpectator(RoomPlayer spectator)
    {
        if (!mMembers.TryAdd(spectator.Id, default)) return;
        mSpectators.Add(spectator.Id);
        HasNews = true;
    }

    KeptParty ToKeptParty() => new(LeaderAt(FirstCode), [.. mMembers.Keys], PutOut: [], mCodes[1..])
    {
        PutOutBy = mKicked.GroupBy(kick => kick.By, kick => kick.Who).ToDictionary(kicks => kicks.Key, kicks => kicks.ToArray()),
        Openers = new(mLeaders),
        LedLast = mLedLast,
        LastThere = new(mMembers),
        Spectators = [.. mSpectators],
    };

    /// <summary>Leaves a room without a leader. Its last leader is no longer preferred for having been host of the last match.</summary>
    void LoseLeaderAt(string code)
    {
        mLeaderIsAwaySince.Remove(code);
        if (mLeaders.Remove(code, out string? leader) && mLedLast == leader) mLedLast = null;
    }
}
