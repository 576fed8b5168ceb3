using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction;

/// <summary>The meetings of a mystery match, at which everybody discusses and votes on whom to eject.</summary>
public sealed class Meeting(MysteryMatch match)
{
    public const string kSkip = Player.SKIP;

    /// <summary>Seconds for which votes are accepted after the end of the countdown, since the last ones may still be on their way.</summary>
    const double kVoteGrace = 0.5;

    Schedule.Entry? mNext;
    bool mHaveAllVoted;

    public Suspect? CalledBy { get; private set; }

    /// <summary>The player whose body was reported; null if somebody rang the bell.</summary>
    public Suspect? Found { get; private set; }

    /// <summary>True from the call of a meeting until it is over.</summary>
    public bool IsOn => CalledBy is not null;
    public Suspect? Ejected { get; private set; }
    KeyValues[] mResults = [];

    ClassicRoom Room => match.Room;
    ReachRules Reach => match.Rules.Reach;

    public bool Receive(Suspect sender, string command, KeyValues data)
    {
        switch (command)
        {
            case RoomSendCommands.REPORT: Report(sender, match.Find(data.GetText(RequestKeys.PLAYER_ID))); return true;
            case RoomSendCommands.EMERGENCY_MEETING: Ring(sender); return true;
            case RoomSendCommands.VOTE: Vote(sender, data.GetText(RequestKeys.PLAYER_ID) ?? ""); return true;
            default: return false;
        }
    }

    public bool Report(Suspect sender, Suspect? found)
    {
        if (!MayCall(sender) || found?.Body is not { } body) return false;
        Vector2 place = WalkCheck.PlaceOf(body);
        bool isTooFar = Vector2.Distance(sender.Place, place) > Reach.Report + match.ReachTolerance;
        if (isTooFar || !match.Map.Obstacles.CanSee(sender.Place, place)) return false;
        Call(sender, found, RoomHandleCommands.PLAYER_REPORT_BODY, new KeyValues(capacity: 4).PutUtf(ResponseKeys.BODY_ID, found.Id));
        return true;
    }

    /// <summary>Whether the player may call a meeting. Not if the last kill has already decided the match.</summary>
    bool MayCall(Suspect sender) => match.IsOpen && sender.IsPlaying && !sender.IsInVent && match.Decided() is null;

    public bool CanRing(Suspect sender) =>
        MayCall(sender) && sender.CallsLeft > 0 && match.Sabotages.Active is null
        && Room.Timers.Left(TimerType.EMERGENCY_COOLDOWN, match.Now) <= 0;

    public bool Ring(Suspect sender)
    {
        if (!CanRing(sender) || !match.Tasks.IsNear(sender, match.Map.Bell, Reach.Emergency)) return false;
        sender.CallsLeft--;
        // The number of calls left has no message of its own. Clients take it from the changes that come with any message.
        Room.Tell(sender.Seat, RoomHandleCommands.TASKBAR_UPDATED, new KeyValues(),
            ClassicRoom.PlayerChanges(sender.Seat.BeginRecord().PutInt(Player.EMERGENCY_MEETINGS_LEFT, sender.CallsLeft)));
        Call(sender, found: null, RoomHandleCommands.PLAYER_EMERGENCY, new KeyValues(capacity: 3));
        return true;
    }

    void Call(Suspect by, Suspect? found, string command, KeyValues about)
    {
        CalledBy = by;
        Found = found;
        match.Sabotages.End(by: null);
        double overlay = match.Rules.Meeting.Overlay;
        Room.Tell(command, about.PutUtf(ResponseKeys.PLAYER_ID, by.Id).PutLong(ResponseKeys.TIME_OUT, (long)(overlay * 1000)),
            new KeyValues(capacity: 1).PutUtf(Game.MEETING_BY, by.Id));
        mNext = Room.Later.MoveOnAfter(overlay, Gather);
    }

    void Gather()
    {
        if (match.HasEnded) return;
        match.MeetingBegins();
        double secondsToDiscussion = match.Rules.Status["MEETING_DISCUSSION"];
        // The next status is the same: it tells clients that the discussion itself has yet to begin.
        Room.SetStatus(GameStatus.MEETING_DISCUSSION, next: GameStatus.MEETING_DISCUSSION, secondsToDiscussion, more: DescribeStart());
        mNext = Room.Later.MoveOnAfter(secondsToDiscussion, Discuss);
    }

    /// <summary>What clients get when the meeting begins: who is dead, who has called the meeting, and the task bar.</summary>
    KeyValues DescribeStart()
    {
        IEnumerable<Suspect> present = match.Suspects.Where(s => !s.HasLeft);
        KeyValues game = ClassicRoom.PlayerChanges([.. present.Select(s => s.Seat.BeginRecord().PutBool(Player.IS_DEAD, !s.Seat.IsAlive))]);
        return match.Tasks.WithBar(game.PutUtf(Game.MEETING_BY, CalledBy!.Id));
    }

    void Discuss()
    {
        if (match.HasEnded) return;
        // The time since the meeting began belongs to the discussion.
        double length = Math.Max(1, Room.Settings.DiscussionTimeout / 1000.0 - match.Rules.Status["MEETING_DISCUSSION"]);
        // The discussion is short if only bots are alive.
        if (match.Living.All(s => s.IsBot)) length = Math.Min(length, match.Rules.Meeting.WithoutPeople);
        Room.SetStatus(GameStatus.MEETING_DISCUSSION, next: GameStatus.MEETING_VOTING, length);
        match.DiscussionBegins();
        mNext = Room.Later.MoveOnAfter(length, OpenVote);
    }

    void OpenVote()
    {
        if (match.HasEnded) return;
        mHaveAllVoted = false;
        double length = Room.Settings.VotingTimeout / 1000.0;
        Room.SetStatus(GameStatus.MEETING_VOTING, next: GameStatus.MEETING_VOTING_RESULTS, length, more: DescribeOpenVote());
        match.VoteBegins(length);
        mNext = Room.Later.MoveOnAfter(length + kVoteGrace, Count);
    }

    /// <summary>What clients get when the vote begins. It makes them forget the votes of the last meeting.</summary>
    KeyValues DescribeOpenVote()
    {
        IEnumerable<Suspect> present = match.Suspects.Where(s => !s.HasLeft);
        return ClassicRoom.PlayerChanges([.. present.Select(s => s.Seat.BeginRecord().PutTexts(Player.DEL_KEYS, [Player.VOTED_FOR]))]);
    }

    public bool Vote(Suspect sender, string whom)
    {
        if (Room.Status != GameStatus.MEETING_VOTING || !sender.IsPlaying || sender.Vote.Length > 0) return false;
        if (whom != kSkip && match.Find(whom) is not { IsPlaying: true }) return false;
        sender.Vote = whom;
        // Everybody sees who has voted, but not yet for whom.
        Room.TellEach(RoomHandleCommands.PLAYER_VOTED, reader => (ClassicRoom.AboutPlayer(sender.Seat), reader == sender.Seat ? DescribeVote() : null));
        CountWhenAllHaveVoted();
        return true;

        KeyValues DescribeVote() => ClassicRoom.PlayerChanges(sender.Seat.BeginRecord().PutUtf(Player.VOTED_FOR, whom));
    }

    /// <summary>If all living players who are still there have voted, counts the votes a second later.</summary>
    public void CountWhenAllHaveVoted()
    {
        if (Room.Status != GameStatus.MEETING_VOTING || mHaveAllVoted) return;
        bool isVoteMissing = match.Living.Any(s => s.Vote.Length == 0 && s.IsThere);
        if (isVoteMissing) return;
        mHaveAllVoted = true;
        mNext?.Cancel();
        // Leaves a second to see that the last player has voted.
        mNext = Room.Later.MoveOnAfter(1, Count);
    }

    void Count()
    {
        if (match.HasEnded) return;
        // Leaves out players who haven't voted, and votes for players who have left since.
        var votes = match.Living
            .Where(s => s.Vote == kSkip || match.Find(s.Vote) is { IsPlaying: true })
            .GroupBy(s => s.Vote)
            .OrderByDescending(g => g.Count())
            .ToList();
        bool isTie = votes.Count > 1 && votes[0].Count() == votes[1].Count();
        bool isDecided = votes.Count > 0 && !isTie;
        // Finds nobody if most have skipped.
        Ejected = isDecided ? match.Find(votes[0].Key) : null;
        mResults = [.. votes.Select(ResultOf)];
        double length = match.Rules.Status["MEETING_VOTING_RESULTS"];
        Room.SetStatus(GameStatus.MEETING_VOTING_RESULTS, next: GameStatus.MEETING_EJECTION, length,
            _ => new KeyValues(capacity: 5).PutObjects(Game.VOTING_RESULTS, mResults));
        mNext = Room.Later.MoveOnAfter(length, Eject);

        KeyValues ResultOf(IGrouping<string, Suspect> voters)
        {
            string[] names = Room.Settings.AnonymousVotes ? [] : [.. voters.Select(s => s.Id)];
            return new KeyValues(capacity: 3).PutUtf(PlayerVotingResult.TO_PLAYER_ID, voters.Key).PutInt(PlayerVotingResult.COUNT, voters.Count())
                .PutTexts(PlayerVotingResult.BY_PLAYERS, names);
        }
    }

    void Eject()
    {
        if (match.HasEnded) return;
        // The player may have left since the count.
        if (Ejected is { IsPlaying: true }) match.Eject(Ejected);
        else Ejected = null;
        match.VotesAreKnown(Ejected);
        double length = Ejected is null ? match.Rules.Meeting.NobodyLeaves : match.Rules.Status["MEETING_EJECTION"];
        GameStatus next = match.Decided() is null ? GameStatus.IN_PROGRESS : GameStatus.GAME_END;
        Room.SetStatus(GameStatus.MEETING_EJECTION, next, length, DescribeEjection);
        mNext = Room.Later.MoveOnAfter(length, Close);
    }

    KeyValues DescribeEjection(ClassicSeat reader)
    {
        KeyValues game = match.DescribeDevils(new KeyValues(capacity: 7));
        if (Ejected is null) return game.PutTexts(Game.DEL_KEYS, [Game.EJECTED]);
        KeyValues player = Ejected.Seat.BeginRecord().PutBool(Player.IS_DEAD, true).PutByte(Player.DEAD_REASON, (byte)DeadReason.EJECTED)
            .PutByte(Player.ROLE, (byte)match.RoleFor(reader, Ejected));
        return game.PutUtf(Game.EJECTED, Ejected.Id).PutObjects(Game.PLAYERS, player);
    }

    void Close()
    {
        if (match.HasEnded) return;
        foreach (Suspect suspect in match.Suspects) suspect.Vote = "";
        CalledBy = Found = Ejected = null;
        mResults = [];
        match.MeetingEnds();
    }

    /// <summary>Adds the state of the meeting to a record of changes to the room.</summary>
    public void AddStateTo(KeyValues game)
    {
        if (CalledBy is not null) game.PutUtf(Game.MEETING_BY, CalledBy.Id);
        if (Room.Status is GameStatus.MEETING_VOTING_RESULTS or GameStatus.MEETING_EJECTION) game.PutObjects(Game.VOTING_RESULTS, mResults);
        if (Room.Status == GameStatus.MEETING_EJECTION && Ejected is not null) game.PutUtf(Game.EJECTED, Ejected.Id);
    }
}
