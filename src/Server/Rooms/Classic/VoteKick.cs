using Protocol;
using Protocol.Rooms;

namespace Server.Rooms.Classic;

/// <summary>Kicks players: in a private lobby the host decides, during a match a vote.</summary>
sealed class VoteKick(ClassicRoom room)
{
    /// <summary>Id of the player who has started each vote of this match, the latest last.</summary>
    readonly List<string> mStarted = [];
    readonly List<string> mFor = [];
    readonly List<string> mAgainst = [];
    ClassicSeat? mTarget;
    Schedule.Entry? mEnds;

    LobbyRules.KickRules Rules => room.World.Lobby.KickVotes;

    /// <summary>All living players, not counting bots. A player who is the target of the vote is among them, but can't vote.</summary>
    IEnumerable<ClassicSeat> Voters => room.Players.Where(s => s.IsAlive && !s.IsBot);

    /// <param name="playerId">Id of the player to kick; <see cref="Player.SKIP"/> to vote against the kick.</param>
    public void Vote(ClassicSeat sender, string playerId)
    {
        ClassicSeat? target = room.Seats.FirstOrDefault(s => s.Id == playerId && s != sender && !s.IsSpectator);
        if (!room.IsPlaying)
        {
            KickByHost(sender, target);
            return;
        }
        if (sender.IsSpectator || !sender.IsAlive) return;
        if (mTarget is null) Start(sender, target);
        else Answer(sender, playerId);
    }

    /// <summary>Shows a running vote to a player who has just opened the scene, for example after a reconnect.</summary>
    public void Opened(ClassicSeat reader)
    {
        if (mTarget is not null)
            room.Tell(reader, RoomHandleCommands.VOTE_KICK_STARTED, new KeyValues(capacity: 1).PutUtf(ResponseKeys.PLAYER_ID, mStarted[^1]), Describe());
    }

    /// <summary>Removes the vote of a player who has left, which may decide the result. If the target has left, the vote ends.</summary>
    public void Left(ClassicSeat seat)
    {
        if (mTarget is null || seat.IsSpectator) return;
        if (seat == mTarget)
        {
            End(isKicked: false);
            return;
        }
        mFor.Remove(seat.Id);
        mAgainst.Remove(seat.Id);
        room.Tell(RoomHandleCommands.VOTE_KICK_UPDATED, about: null, Describe());
        EndIfDecided();
    }

    /// <summary>Removes the votes of players who have been eliminated meanwhile, which may decide the result.</summary>
    public void Step()
    {
        if (mTarget is null) return;
        int removed = mFor.RemoveAll(CannotVote);
        removed += mAgainst.RemoveAll(CannotVote);
        if (removed > 0) room.Tell(RoomHandleCommands.VOTE_KICK_UPDATED, about: null, Describe());
        EndIfDecided();
    }

    bool CannotVote(string id) => Voters.All(seat => seat.Id != id);

    /// <summary>Ends a running vote and resets how many votes and kicks everybody has.</summary>
    public void MatchOver()
    {
        if (mTarget is not null) End(isKicked: false);
        mStarted.Clear();
        foreach (ClassicSeat seat in room.Seats) seat.KicksLeft = Rules.PrivateKicksByHost;
    }

    void KickByHost(ClassicSeat sender, ClassicSeat? target)
    {
        // KicksOf is KicksLeft in a private room, but 0 in a public one and for a stand-in.
        if (!sender.IsHost || room.KicksOf(sender) <= 0 || target is null) return;
        sender.KicksLeft--;
        room.Evict(target, LeaveGameReason.EVICT_KICKED);
    }

    void Start(ClassicSeat sender, ClassicSeat? target)
    {
        // Where roles are secret, the last few players must find the devil without kick votes.
        bool isTooLate = !room.Match!.AreRolesOpen && room.Players.Count(s => s.IsAlive) < Rules.Fewest;
        bool hasNoVotesLeft = mStarted.Count(id => id == sender.Id) >= Rules.PerMatch;
        if (target is not { IsAlive: true } || isTooLate || hasNoVotesLeft) return;
        mStarted.Add(sender.Id);
        mTarget = target;
        mFor.Add(sender.Id);
        room.Timers.Start(TimerType.KICK_VOTE_IN, Rules.Seconds, room.World.Now);
        mEnds = room.Later.After(Rules.Seconds, () => End(isKicked: false));
        room.Tell(RoomHandleCommands.VOTE_KICK_STARTED, ClassicRoom.AboutPlayer(sender), Describe());
        EndIfDecided();
    }

    void Answer(ClassicSeat sender, string answer)
    {
        if (sender == mTarget || HasVoted(sender)) return;
        if (answer == Player.SKIP) mAgainst.Add(sender.Id);
        else if (answer == mTarget!.Id) mFor.Add(sender.Id);
        else return;
        room.Tell(RoomHandleCommands.VOTE_KICK_UPDATED, about: null, Describe());
        EndIfDecided();
    }

    void EndIfDecided()
    {
        if (mFor.Count >= Needed) End(isKicked: true);
        else if (Voters.All(seat => seat == mTarget || HasVoted(seat))) End(isKicked: false);
    }

    bool HasVoted(ClassicSeat seat) => mFor.Contains(seat.Id) || mAgainst.Contains(seat.Id);

    /// <summary>
    /// Votes that a kick needs: more than half of the <see cref="Voters"/>, and at least two. The votes of a single household can't kick a player of another
    /// one, since one person may have many accounts.
    /// </summary>
    int Needed
    {
        get
        {
            int majority = Math.Max(2, Voters.Count() / 2 + 1);
            return mTarget!.IsBot ? majority : Math.Max(majority, LargestHousehold(mTarget) + 1);
        }
    }

    /// <summary>Number of voters in the largest household other than the target's.</summary>
    int LargestHousehold(ClassicSeat target)
    {
        IEnumerable<ClassicSeat> others = Voters.Where(s => s.Household != target.Household);
        return others.GroupBy(s => s.Household).Select(home => home.Count()).DefaultIfEmpty().Max();
    }

    void End(bool isKicked)
    {
        ClassicSeat target = mTarget!;
        mTarget = null;
        mEnds?.Cancel();
        mFor.Clear();
        mAgainst.Clear();
        room.Timers.Stop(TimerType.KICK_VOTE_IN);
        room.Tell(RoomHandleCommands.VOTE_KICK_ENDED, isKicked ? ClassicRoom.AboutPlayer(target) : null,
            new KeyValues(capacity: 1).PutObjects(Game.TIMERS, room.Timers.Describe(room.World.Now)));
        if (isKicked) room.Evict(target, LeaveGameReason.EVICT_KICKED);
    }

    KeyValues Describe() => new KeyValues(capacity: 2)
        .PutObject(Game.KICKS_STATE, new KeyValues(capacity: 4)
            .PutUtf(KickByVotesState.TO_PLAYER, mTarget!.Id).PutInt(KickByVotesState.VOTES_NEEDED, Needed)
            .PutTexts(KickByVotesState.KICK_VOTES, mFor.ToArray()).PutTexts(KickByVotesState.SKIP_VOTES, mAgainst.ToArray()))
        .PutObjects(Game.TIMERS, room.Timers.Describe(room.World.Now));
}
