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
    readonly HashSet<string> mMembers = [];
    readonly HashSet<string> mPutOut = [];
    string? mLeader;
    DateTimeOffset? mLeaderIsAwaySince;

    public PartyOfFriends(string code) => mCodes.Add(code);

    public PartyOfFriends(string code, KeptParty kept) : this(code)
    {
        mCodes.AddRange(kept.AlsoAt ?? []);
        mLeader = kept.Leader;
        mMembers.UnionWith(kept.Members);
        mPutOut.UnionWith(kept.PutOut);
    }

    /// <summary>The code of their first room, by which the server keeps them.</summary>
    public string FirstCode => mCodes[0];

    /// <summary>It is no longer what was last kept of it.</summary>
    public bool HasNews { get; private set; }

    /// <summary>There is something to remember of them.</summary>
    public bool HasPlayed => mMembers.Count + mPutOut.Count > 1;

    public KeptParty Keep()
    {
        HasNews = false;
        return new KeptParty(mLeader, [.. mMembers], [.. mPutOut], mCodes[1..]);
    }

    /// <summary>They have a room with this code now. Those of earlier ones lead to them, too.</summary>
    public void MeetAt(string code)
    {
        if (MeetsAt(code)) return;
        if (mCodes.Count == kMostCodes) mCodes.RemoveAt(1);
        mCodes.Add(code);
        HasNews = true;
    }

    public bool MeetsAt(string code) => mCodes.Contains(code);

    /// <summary>They begin a match together: from now on each finds back to the others.</summary>
    public void PlayTogether(IEnumerable<RoomPlayer> players)
    {
        foreach (RoomPlayer player in players) HasNews |= mMembers.Add(player.Id);
    }

    public bool IsLedBy(RoomPlayer account) => mLeader == account.Id;

    /// <summary>Their leader is somebody else, who is away.</summary>
    public bool WaitsBeside(RoomPlayer account) => mLeader is not null && !IsLedBy(account);

    /// <summary>
    /// Who of those who are there leads them: their leader. While he is away somebody stands in for him, and goes on doing so until he is back;
    /// whose friends have waited too long leads no more.
    /// </summary>
    /// <param name="there">In the order in which they came.</param>
    /// <param name="leads">Who has led them until now.</param>
    /// <param name="waits">So many seconds they wait for their leader.</param>
    public T? Choose<T>(IReadOnlyList<T> there, T? leads, DateTimeOffset now, double waits) where T : class, IRoomGuest
    {
        if (there.Count == 0) return null;
        if (mLeaderIsAwaySince?.AddSeconds(waits) < now) mLeader = null;
        T standsIn = leads is not null && there.Contains(leads) ? leads : there[0];
        if (mLeader is null) Follow(standsIn.Account);
        T? leader = there.FirstOrDefault(guest => IsLedBy(guest.Account));
        mLeaderIsAwaySince = leader is null ? mLeaderIsAwaySince ?? now : null;
        return leader ?? standsIn;
    }

    public bool Has(RoomPlayer account) => mMembers.Contains(account.Id);

    public bool HasAny(IEnumerable<string> ids) => ids.Any(mMembers.Contains);

    public bool HasPutOut(RoomPlayer account) => mPutOut.Contains(account.Id);

    public void PutOut(RoomPlayer account)
    {
        mMembers.Remove(account.Id);
        if (IsLedBy(account)) mLeader = null;
        HasNews |= mPutOut.Add(account.Id);
    }

    public void Forgive(RoomPlayer account) => HasNews |= mPutOut.Remove(account.Id);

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

    void Follow(RoomPlayer account)
    {
        mLeader = account.Id;
        HasNews = true;
    }
}
