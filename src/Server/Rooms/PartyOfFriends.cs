namespace Server.Rooms;

/// <summary>
/// Friends who play together: who belongs to the party, who leads it and whom it has kicked. All rooms in which the friends meet share one party. It
/// outlives those rooms and a restart of the server.
/// </summary>
public sealed class PartyOfFriends
{
    /// <summary>Greatest number of room codes that a party keeps. Without a limit, somebody could fill the server's memory.</summary>
    const int kMostCodes = 20;

    readonly List<string> mCodes = [];

    /// <summary>Id of the leader in each of the party's rooms, by room code.</summary>
    readonly Dictionary<string, string> mLeaders = [];

    /// <summary>Since when members have been in a room without its leader, by room code.</summary>
    readonly Dictionary<string, DateTimeOffset> mLeaderIsAwaySince = [];

    /// <summary>
    /// Members by id, and when each was last in one of the party's rooms as a player. The default value stands for members who have only watched. If this
    /// party was split off from another one, it also stands for members who haven't played here since.
    /// </summary>
    readonly Dictionary<string, DateTimeOffset> mMembers = [];

    /// <summary>Ids of the members who have only watched.</summary>
    readonly HashSet<string> mSpectators = [];

    /// <summary>Kicked players and the leader who has kicked each. A kick counts only where that leader leads.</summary>
    readonly HashSet<(string Who, string By)> mKicked = [];

    /// <summary>Id of the host of the party's last match; null if there was none, or if that player has lost the lead of a room since.</summary>
    string? mLedLast;

    public PartyOfFriends(string code) => mCodes.Add(code);

    public PartyOfFriends(string code, KeptParty kept) : this(code)
    {
        mCodes.AddRange(kept.AlsoAt ?? []);
        mLeaders = new(kept.Openers);
        if (kept.Leader is not null) mLeaders.TryAdd(code, kept.Leader);
        mLedLast = kept.LedLast;
        foreach (string id in kept.Members) mMembers[id] = kept.LastThere.GetValueOrDefault(id);
        mSpectators.UnionWith(kept.Spectators);
        if (kept.Leader is not null) mKicked.UnionWith(kept.PutOut.Select(who => (who, kept.Leader)));
        foreach (var (by, put) in kept.PutOutBy) mKicked.UnionWith(put.Select(who => (who, by)));
    }

    /// <summary>Code of the party's first room, under which the server saves the party.</summary>
    public string FirstCode => mCodes[0];

    /// <summary>True if the party has changed since it was last saved.</summary>
    public bool HasNews { get; private set; }

    /// <summary>True if the party has members, so that it is worth saving.</summary>
    public bool HasMembers => mMembers.Count > 0;

    /// <summary>Code and plan of the party's own room from which it last went to a public one.</summary>
    public (string Code, RoomPlan Plan) WentOutFrom { get; set; }

    /// <summary>Members who are still at the results of a match. They would miss a match that begins now.</summary>
    public IReadOnlyList<RoomPlayer> AtResults { get; private set; } = [];

    /// <summary>Returns what has to be saved of the party, and marks the party as saved.</summary>
    public KeptParty Keep()
    {
        HasNews = false;
        return new KeptParty(LeaderAt(FirstCode), [.. mMembers.Keys], PutOut: [], mCodes[1..])
        {
            PutOutBy = mKicked.GroupBy(put => put.By, put => put.Who).ToDictionary(put => put.Key, put => put.ToArray()),
            Openers = new(mLeaders),
            LedLast = mLedLast,
            LastThere = new(mMembers),
            Spectators = [.. mSpectators],
        };
    }

    /// <summary>Adds the code of a new room. The first code and the latest ones stay valid, 20 in all.</summary>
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
    /// <param name="unwanted">Ids of all players whom the leader has kicked, also from other parties.</param>
    public void OpenedBy(RoomPlayer account, string code, IEnumerable<string> unwanted)
    {
        mLeaders[code] = account.Id;
        mKicked.UnionWith(unwanted.Select(who => (who, account.Id)));
        HasNews = true;
    }

    /// <summary>
    /// Splits the party: this room gets a party of its own, and its code no longer leads to the others. Both parties keep all members and kicks.
    /// </summary>
    public PartyOfFriends Part(string code)
    {
        // The new party doesn't know when it last met its members: those who aren't in its room now were with the others last.
        KeptParty kept = Keep() with { Leader = LeaderAt(code), AlsoAt = [], LastThere = [] };
        var own = new PartyOfFriends(code, kept) { HasNews = true };
        mCodes.Remove(code);
        HasNews = true;
        return own;
    }

    /// <summary>True if the two were one party before a split. Both still know the leaders of the rooms from that time.</summary>
    public bool WasOneWith(PartyOfFriends other) => mLeaders.Keys.Any(other.mLeaders.ContainsKey);

    /// <summary>Notes that these players begin a match together. Nobody waits any longer for those who are still at their results.</summary>
    /// <param name="host">The host, whose kicks of these players are lifted.</param>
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

    public void StayAtResults(IEnumerable<RoomPlayer> readers) => AtResults = [.. AtResults, .. readers];

    public void LeaveResults(string id)
    {
        if (AtResults.Any(reader => reader.Id == id)) AtResults = [.. AtResults.Where(reader => reader.Id != id)];
    }

    /// <summary>Id of the leader in the room with this code; null if there is none. The leader's kicks count there even while the leader is away.</summary>
    public string? LeaderAt(string code) => mLeaders.GetValueOrDefault(code);

    /// <summary>
    /// Chooses the host of a room: its leader or, while the leader is away, a stand-in. A leader who stays away for too long loses the room to the
    /// stand-in. Also makes all candidates members of the party.
    /// </summary>
    /// <param name="code">Code of the room.</param>
    /// <param name="there">The candidates: players in the room, in the order in which they came.</param>
    /// <param name="leads">The host until now.</param>
    /// <param name="waits">Seconds that the room waits for its leader.</param>
    public T? Choose<T>(string code, IReadOnlyList<T> there, T? leads, DateTimeOffset now, double waits) where T : class, IRoomGuest
    {
        if (there.Count == 0) return null;
        // Spectators are candidates only if there are no players.
        foreach (T guest in there)
            if (guest.IsSpectator) AddSpectator(guest.Account);
            else Meet([guest.Account], now);
        bool isAwayTooLong = mLeaderIsAwaySince.TryGetValue(code, out var since) && since.AddSeconds(waits) < now;
        if (isAwayTooLong) LoseLeaderAt(code);
        T hostOrFirst = leads is not null && there.Contains(leads) ? leads : there[0];
        // The host of the last match is the first choice, since they may only have stayed at the results for longer than the others.
        T standsIn = Find(mLedLast) ?? hostOrFirst;
        // A room that never had a leader, or has just lost its leader, gets the stand-in as its new one.
        mLeaders.TryAdd(code, standsIn.Account.Id);
        T? leader = Find(LeaderAt(code));
        if (leader is null) mLeaderIsAwaySince.TryAdd(code, now);
        else mLeaderIsAwaySince.Remove(code);
        return leader ?? standsIn;

        T? Find(string? id) => there.FirstOrDefault(guest => guest.Account.Id == id);
    }

    public bool Has(RoomPlayer account) => Has(account.Id);

    public bool Has(string id) => mMembers.ContainsKey(id);

    /// <summary>Whether the player is a member and has had a seat in one of the party's rooms.</summary>
    public bool HasSeated(RoomPlayer account) => Has(account) && !mSpectators.Contains(account.Id);

    public DateTimeOffset LastThere(RoomPlayer account) => mMembers.GetValueOrDefault(account.Id);

    public IEnumerable<string> KickedBy(string master) => mKicked.Where(put => put.By == master).Select(put => put.Who);

    public bool HasKicked(RoomPlayer account, string? master) => master is not null && mKicked.Contains((account.Id, master));

    /// <param name="master">Id of the leader who has kicked the player; null after a vote.</param>
    public void Kick(RoomPlayer account, string code, string? master)
    {
        mMembers.Remove(account.Id);
        mSpectators.Remove(account.Id);
        if (LeaderAt(code) == account.Id) LoseLeaderAt(code);
        LeaveResults(account.Id);
        HasNews = true;
        if (master is not null) mKicked.Add((account.Id, master));
    }

    public void LiftKick(string master, string playerId)
    {
        if (mKicked.Remove((playerId, master))) HasNews = true;
    }

    /// <summary>What happens to a player, spectator or bot after a match. Players who have to leave can return by the room's code.</summary>
    public AfterMatch Next(IRoomGuest guest, bool isPublic)
    {
        if (guest.IsBot) return AfterMatch.Leaves;
        if (guest.IsSpectator)
        {
            bool mayPlay = !isPublic || Has(guest.Account);
            return mayPlay && guest.CameTooLate ? AfterMatch.BecomesPlayer : AfterMatch.Watches;
        }
        // The lobby keeps no seat for disconnected players.
        if (guest.Visitor is null) return AfterMatch.Leaves;
        if (guest.WantsReplay) return AfterMatch.Plays;
        return isPublic ? AfterMatch.Leaves : AfterMatch.StaysAtResults;
    }

    /// <summary>Makes these players members, who find each other again by the party's codes.</summary>
    public void Meet(IEnumerable<RoomPlayer> there, DateTimeOffset now)
    {
        foreach (RoomPlayer player in there)
        {
            mMembers[player.Id] = now;
            mSpectators.Remove(player.Id);
        }
        HasNews = true;
    }

    /// <summary>Adds a spectator, who can find the party from now on. Rooms that the spectator opens don't become rooms of the party.</summary>
    public void AddSpectator(RoomPlayer watcher)
    {
        if (!mMembers.TryAdd(watcher.Id, default)) return;
        mSpectators.Add(watcher.Id);
        HasNews = true;
    }

    void LoseLeaderAt(string code)
    {
        mLeaderIsAwaySince.Remove(code);
        if (mLeaders.Remove(code, out string? leader) && mLedLast == leader) mLedLast = null;
    }
}
