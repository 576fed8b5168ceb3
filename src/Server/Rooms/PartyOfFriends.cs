namespace Server.Rooms;

/// <summary>
/// Who belongs to a room of friends, whatever they play there. All rooms ask it whom they take back and who stays for the next match;
/// it goes along when the host takes everybody into a room of another kind.
/// </summary>
/// <param name="leader">By whom they were led, as one of them says who could lead himself.</param>
public sealed class PartyOfFriends(string? leader = null)
{
    readonly HashSet<string> mMembers = [];
    readonly HashSet<string> mPutOut = [];
    string? mLeader = leader;

    /// <summary>They have begun a match together: from now on each finds back to the others.</summary>
    public void PlayTogether(IEnumerable<IRoomGuest> players, IRoomGuest? host)
    {
        mMembers.UnionWith(players.Where(player => player is { IsBot: false, IsSpectator: false }).Select(player => player.Account.Id));
        mLeader = host?.Account.Id;
    }

    /// <summary>He led them into their last match, and does so again when he is back.</summary>
    public bool IsLedBy(RoomPlayer account) => mLeader == account.Id;

    /// <summary>There is something to remember of them.</summary>
    public bool HasPlayed => mMembers.Count + mPutOut.Count > 0;

    public bool Has(RoomPlayer account) => mMembers.Contains(account.Id);

    public bool HasPutOut(RoomPlayer account) => mPutOut.Contains(account.Id);

    public void PutOut(RoomPlayer account)
    {
        mMembers.Remove(account.Id);
        if (IsLedBy(account)) mLeader = null;
        mPutOut.Add(account.Id);
    }

    public void Forgive(RoomPlayer account) => mPutOut.Remove(account.Id);

    /// <summary>A match is over. Whoever has to leave now still finds back by the code of the room.</summary>
    public static AfterMatch Next(IRoomGuest guest, bool isPublic)
    {
        if (guest.IsBot) return AfterMatch.Leaves;
        if (guest.IsSpectator) return guest.CameTooLate && !isPublic ? AfterMatch.TakesPlace : AfterMatch.Watches;
        // The lobby keeps nobody's seat.
        if (guest.Visitor is null) return AfterMatch.Leaves;
        if (guest.WantsReplay) return AfterMatch.Plays;
        return isPublic ? AfterMatch.Leaves : AfterMatch.ReadsOn;
    }
}
