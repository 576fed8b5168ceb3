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

    /// <summary>Who has opened a room for himself and his friends, by its code.</summary>
    readonly Dictionary<string, string> mOpeners = [];

    /// <summary>Codes of rooms that one of them has opened while others were together elsewhere: there he leads, whoever comes.</summary>
    readonly HashSet<string> mOwnWays = [];

    /// <summary>Who has sat with them, and when he did so last.</summary>
    readonly Dictionary<string, DateTimeOffset> mMembers = [];

    /// <summary>Only whoever has put somebody out doesn't want him.</summary>
    readonly HashSet<(string Who, string By)> mPutOut = [];
    string? mLeader;

    /// <summary>Who led them into their last match.</summary>
    string? mLedLast;
    DateTimeOffset? mLeaderIsAwaySince;

    public PartyOfFriends(string code) => mCodes.Add(code);

    public PartyOfFriends(string code, KeptParty kept) : this(code)
    {
        mCodes.AddRange(kept.AlsoAt ?? []);
        mOpeners = new(kept.Openers);
        mOwnWays = [.. kept.OwnWays];
        (mLeader, mLedLast, HaveMet) = (kept.Leader, kept.LedLast, true);
        foreach (string id in kept.Members) mMembers[id] = kept.LastThere.GetValueOrDefault(id);
        if (kept.Leader is not null) mPutOut.UnionWith(kept.PutOut.Select(who => (who, kept.Leader)));
        foreach (var (by, put) in kept.PutOutBy) mPutOut.UnionWith(put.Select(who => (who, by)));
    }

    /// <summary>The code of their first room, by which the server keeps them.</summary>
    public string FirstCode => mCodes[0];

    /// <summary>It is no longer what was last kept of it.</summary>
    public bool HasNews { get; private set; }

    /// <summary>Two of them have been together, so there is something to remember of them.</summary>
    public bool HaveMet { get; private set; }

    /// <summary>Those who still read what a match has brought them: whoever begins another one now leaves them behind.</summary>
    public IReadOnlyList<RoomPlayer> Readers { get; private set; } = [];

    public KeptParty Keep()
    {
        HasNews = false;
        return new KeptParty(mLeader, [.. mMembers.Keys], PutOut: [], mCodes[1..])
        {
            PutOutBy = mPutOut.GroupBy(put => put.By, put => put.Who).ToDictionary(put => put.Key, put => put.ToArray()),
            Openers = new(mOpeners),
            OwnWays = [.. mOwnWays],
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
            mOpeners.Remove(mCodes[1]);
            mOwnWays.Remove(mCodes[1]);
            mCodes.RemoveAt(1);
        }
        mCodes.Add(code);
        HasNews = true;
    }

    public bool MeetsAt(string code) => mCodes.Contains(code);

    public bool HasOneRoom => mCodes.Count == 1;

    /// <summary>He has opened that room for himself and them.</summary>
    public void OpenedBy(RoomPlayer account, string code, bool goesHisOwnWay)
    {
        mOpeners[code] = account.Id;
        if (goesHisOwnWay) mOwnWays.Add(code);
        HasNews = true;
    }

    /// <summary>Whoever has opened that room leads a party of his own there, and its code no longer leads to the others.</summary>
    public PartyOfFriends Part(string code)
    {
        var own = new PartyOfFriends(code, Keep() with { Leader = mOpeners.GetValueOrDefault(code), AlsoAt = [] }) { HasNews = true };
        mCodes.Remove(code);
        HasNews = true;
        return own;
    }

    /// <summary>One has parted from the other: both still know who opened their rooms until then.</summary>
    public bool WasOneWith(PartyOfFriends other) => mOpeners.Keys.Any(other.mOpeners.ContainsKey);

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

    public bool IsLedBy(RoomPlayer account) => mLeader == account.Id;

    /// <summary>The host of that room leads them only until their leader is back, and has not opened it himself.</summary>
    public bool OnlyStandsIn(RoomPlayer host, string code) => mLeader is not null && !IsLedBy(host) && mOpeners.GetValueOrDefault(code) != host.Id;

    /// <summary>
    /// Who of those who are there leads them: their leader. While he is away it is whoever has opened that room, or somebody stands in for him,
    /// and goes on doing so until he is back; whose friends have waited too long leads no more.
    /// </summary>
    /// <param name="code">Of the room in which they are.</param>
    /// <param name="there">In the order in which they came.</param>
    /// <param name="leads">Who has led them until now.</param>
    /// <param name="waits">So many seconds they wait for their leader.</param>
    public T? Choose<T>(string code, IReadOnlyList<T> there, T? leads, DateTimeOffset now, double waits) where T : class, IRoomGuest
    {
        if (there.Count == 0) return null;
        Meet(there.Select(guest => guest.Account), now);
        if (mLeader is not null && mLeaderIsAwaySince?.AddSeconds(waits) < now) LoseLeader();
        // who led them last may only have read his results for longer than the others
        T standsIn = Find(mOpeners.GetValueOrDefault(code)) ?? Find(mLedLast) ?? (leads is not null && there.Contains(leads) ? leads : there[0]);
        if (mLeader is null) Follow(standsIn.Account);
        if (mOwnWays.Contains(code)) return standsIn;
        T? leader = there.FirstOrDefault(guest => IsLedBy(guest.Account));
        mLeaderIsAwaySince = leader is null ? mLeaderIsAwaySince ?? now : null;
        return leader ?? standsIn;

        T? Find(string? id) => there.FirstOrDefault(guest => guest.Account.Id == id);
    }

    public bool Has(RoomPlayer account) => mMembers.ContainsKey(account.Id);

    public DateTimeOffset LastThere(RoomPlayer account) => mMembers.GetValueOrDefault(account.Id);

    /// <summary>Who decides whom he doesn't want in that room: its host, unless he only stands in for another one.</summary>
    public string? MasterOf(string code, RoomPlayer? host) =>
        host is not null && !OnlyStandsIn(host, code) ? host.Id : mOpeners.GetValueOrDefault(code) ?? mLeader;

    public bool HasPutOut(RoomPlayer account, string? master) => master is not null && mPutOut.Contains((account.Id, master));

    public void PutOut(RoomPlayer account, string? master)
    {
        mMembers.Remove(account.Id);
        if (IsLedBy(account)) LoseLeader();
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
    void Meet(IEnumerable<RoomPlayer> there, DateTimeOffset now)
    {
        foreach (RoomPlayer player in there) mMembers[player.Id] = now;
        HaveMet |= mMembers.Count > 1;
        HasNews = true;
    }

    void Follow(RoomPlayer account)
    {
        mLeader = account.Id;
        HasNews = true;
    }

    /// <summary>Nor are the rooms that he has opened his any more.</summary>
    void LoseLeader()
    {
        foreach (string code in mCodes)
            if (mOpeners.GetValueOrDefault(code) == mLeader) mOpeners.Remove(code);
        if (mLedLast == mLeader) mLedLast = null;
        mLeader = null;
    }
}
