namespace Server.Rooms;

/// <summary>
/// Friends who came together: who belongs to them, who leads them and whom they have put out. All rooms in which they meet ask it,
/// whatever they play there; it outlives them, and the server.
/// </summary>
public sealed class PartyOfFriends
{
    /// <summary>They open more rooms in an evening only to fill the server's memory.</summary>
    const int kMostCodes = 20;

    readonly List<string> mCodes = [];

    /// <summary>Who leads in which of their rooms, by its code: whoever has opened it.</summary>
    readonly Dictionary<string, string> mLeaders = [];

    /// <summary>Since when friends have been in a room without its leader, by its code.</summary>
    readonly Dictionary<string, DateTimeOffset> mLeaderIsAwaySince = [];

    /// <summary>Who belongs to them, and when he last sat with them; never, if he has only watched.</summary>
    readonly Dictionary<string, DateTimeOffset> mMembers = [];

    /// <summary>Only whoever has put somebody out doesn't want him.</summary>
    readonly HashSet<(string Who, string By)> mPutOut = [];

    /// <summary>Who led them into their last match.</summary>
    string? mLedLast;

    public PartyOfFriends(string code) => mCodes.Add(code);

    public PartyOfFriends(string code, KeptParty kept) : this(code)
    {
        mCodes.AddRange(kept.AlsoAt ?? []);
        mLeaders = new(kept.Openers);
        if (kept.Leader is not null) mLeaders.TryAdd(code, kept.Leader);
        mLedLast = kept.LedLast;
        foreach (string id in kept.Members) mMembers[id] = kept.LastThere.GetValueOrDefault(id);
        if (kept.Leader is not null) mPutOut.UnionWith(kept.PutOut.Select(who => (who, kept.Leader)));
        foreach (var (by, put) in kept.PutOutBy) mPutOut.UnionWith(put.Select(who => (who, by)));
    }

    /// <summary>The code of their first room, by which the server keeps them.</summary>
    public string FirstCode => mCodes[0];

    /// <summary>It is no longer what was last kept of it.</summary>
    public bool HasNews { get; private set; }

    /// <summary>Somebody has opened a room for himself and his friends, so there is something to remember of them.</summary>
    public bool HasMembers => mMembers.Count > 0;

    /// <summary>Their own room, from which they have last gone among strangers, and what they played there.</summary>
    public (string Code, RoomPlan Plan) WentOutFrom { get; set; }

    /// <summary>Those who still read what a match has brought them: whoever begins another one now leaves them behind.</summary>
    public IReadOnlyList<RoomPlayer> Readers { get; private set; } = [];

    public KeptParty Keep()
    {
        HasNews = false;
        return new KeptParty(LeaderAt(FirstCode), [.. mMembers.Keys], PutOut: [], mCodes[1..])
        {
            PutOutBy = mPutOut.GroupBy(put => put.By, put => put.Who).ToDictionary(put => put.Key, put => put.ToArray()),
            Openers = new(mLeaders),
            LedLast = mLedLast,
            LastThere = new(mMembers),
        };
    }

    /// <summary>They have a room with this code now. Those of earlier ones lead to them, too.</summary>
    public void MeetAt(string code)
    {
        if (MeetsAt(code)) return;
        if (mCodes.Count == kMostCodes)
        {
            LoseLeaderAt(mCodes[1]);
            mCodes.RemoveAt(1);
        }
        mCodes.Add(code);
        HasNews = true;
    }

    public bool MeetsAt(string code) => mCodes.Contains(code);

    public bool HasOneRoom => mCodes.Count == 1;

    /// <summary>He has opened that room for himself and them.</summary>
    /// <param name="unwanted">Whom he has put out, also when he was with others.</param>
    public void OpenedBy(RoomPlayer account, string code, IEnumerable<string> unwanted)
    {
        mLeaders[code] = account.Id;
        mPutOut.UnionWith(unwanted.Select(who => (who, account.Id)));
        HasNews = true;
    }

    /// <summary>Those in that room are a party of their own from now on, and its code no longer leads to the others.</summary>
    public PartyOfFriends Part(string code)
    {
        // whoever isn't there was with the others last
        var own = new PartyOfFriends(code, Keep() with { Leader = LeaderAt(code), AlsoAt = [], LastThere = [] }) { HasNews = true };
        mCodes.Remove(code);
        HasNews = true;
        return own;
    }

    /// <summary>One has parted from the other: both still know who opened their rooms until then.</summary>
    public bool WasOneWith(PartyOfFriends other) => mLeaders.Keys.Any(other.mLeaders.ContainsKey);

    /// <summary>They begin a match together, and nobody waits any longer for those who are late.</summary>
    /// <param name="host">Who leads them into it, and wants all whom he takes along.</param>
    public void PlayTogether(IReadOnlyList<RoomPlayer> players, RoomPlayer? host, DateTimeOffset now)
    {
        Meet(players, now);
        Readers = [];
        if (host is null) return;
        foreach (RoomPlayer player in players) Forgive(host.Id, player.Id);
        if (host.Id == mLedLast) return;
        mLedLast = host.Id;
        HasNews = true;
    }

    public void ReadOn(IEnumerable<RoomPlayer> readers) => Readers = [.. Readers, .. readers];

    public void ReadsNoMore(string id)
    {
        if (Readers.Any(reader => reader.Id == id)) Readers = [.. Readers.Where(reader => reader.Id != id)];
    }

    /// <summary>Who leads in the room with that code, and decides whom he doesn't want there, also while he is away.</summary>
    public string? LeaderAt(string code) => mLeaders.GetValueOrDefault(code);

    /// <summary>
    /// Who of those who are there leads them: whoever has opened that room. While he is away somebody stands in for him, and goes on doing so until he is back;
    /// whose friends have waited too long leads there no more.
    /// </summary>
    /// <param name="code">Of the room in which they are.</param>
    /// <param name="there">In the order in which they came.</param>
    /// <param name="leads">Who has led them until now.</param>
    /// <param name="waits">So many seconds they wait for their leader.</param>
    public T? Choose<T>(string code, IReadOnlyList<T> there, T? leads, DateTimeOffset now, double waits) where T : class, IRoomGuest
    {
        if (there.Count == 0) return null;
        Meet(there.Select(guest => guest.Account), now);
        if (mLeaderIsAwaySince.TryGetValue(code, out var since) && since.AddSeconds(waits) < now) LoseLeaderAt(code);
        // who led them last may only have read his results for longer than the others
        T standsIn = Find(mLedLast) ?? (leads is not null && there.Contains(leads) ? leads : there[0]);
        mLeaders.TryAdd(code, standsIn.Account.Id);
        T? leader = Find(LeaderAt(code));
        if (leader is null) mLeaderIsAwaySince.TryAdd(code, now);
        else mLeaderIsAwaySince.Remove(code);
        return leader ?? standsIn;

        T? Find(string? id) => there.FirstOrDefault(guest => guest.Account.Id == id);
    }

    public bool Has(RoomPlayer account) => Has(account.Id);

    public bool Has(string id) => mMembers.ContainsKey(id);

    public DateTimeOffset LastThere(RoomPlayer account) => mMembers.GetValueOrDefault(account.Id);

    public IEnumerable<string> PutOutBy(string master) => mPutOut.Where(put => put.By == master).Select(put => put.Who);

    public bool HasPutOut(RoomPlayer account, string? master) => master is not null && mPutOut.Contains((account.Id, master));

    /// <param name="master">Who has decided it; nobody alone if it was a vote.</param>
    public void PutOut(RoomPlayer account, string code, string? master)
    {
        mMembers.Remove(account.Id);
        if (LeaderAt(code) == account.Id) LoseLeaderAt(code);
        ReadsNoMore(account.Id);
        HasNews = true;
        if (master is not null) mPutOut.Add((account.Id, master));
    }

    public void Forgive(string master, string playerId) => HasNews |= mPutOut.Remove((playerId, master));

    /// <summary>A match is over. Whoever has to leave now still finds back by the code of the room.</summary>
    public AfterMatch Next(IRoomGuest guest, bool isPublic)
    {
        if (guest.IsBot) return AfterMatch.Leaves;
        if (guest.IsSpectator) return guest.CameTooLate && (!isPublic || Has(guest.Account)) ? AfterMatch.TakesPlace : AfterMatch.Watches;
        // The lobby keeps nobody's seat.
        if (guest.Visitor is null) return AfterMatch.Leaves;
        if (guest.WantsReplay) return AfterMatch.Plays;
        return isPublic ? AfterMatch.Leaves : AfterMatch.ReadsOn;
    }

    /// <summary>From now on each of them finds back to the others.</summary>
    public void Meet(IEnumerable<RoomPlayer> there, DateTimeOffset now)
    {
        foreach (RoomPlayer player in there) mMembers[player.Id] = now;
        HasNews = true;
    }

    /// <summary>He finds them from now on, but whoever looks for them isn't led to a room that he opens.</summary>
    public void TakeWatcher(RoomPlayer watcher) => HasNews |= mMembers.TryAdd(watcher.Id, default);

    void LoseLeaderAt(string code)
    {
        mLeaderIsAwaySince.Remove(code);
        if (mLeaders.Remove(code, out string? leader) && mLedLast == leader) mLedLast = null;
    }
}
