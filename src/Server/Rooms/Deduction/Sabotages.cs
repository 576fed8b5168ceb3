using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction;

/// <summary>The sabotages of a mystery match. Devils start them, one at a time, and win if certain ones aren't repaired in time.</summary>
public sealed class Sabotages
{
    readonly MysteryMatch mMatch;
    readonly Dictionary<string, Chore> mKinds = [];
    readonly Dictionary<string, Chore> mFixes = [];

    /// <summary>The repair that each player has begun last, and when.</summary>
    readonly Dictionary<Suspect, (string Fix, DateTimeOffset Since)> mMending = [];
    Schedule.Entry? mScheduledDefeat;

    public Sabotages(MysteryMatch match)
    {
        mMatch = match;
        foreach (var (id, kind) in match.Rules.Sabotage.Kinds)
        {
            // A map has only those sabotages whose repairs can be done on it.
            if (!kind.Fixes.Keys.All(fix => match.Tasks.PlacesOf(fix).Any())) continue;
            // A sabotage has no mini-game of its own, so it gets that of its first repair.
            mKinds[id] = match.Book.Make(id, TaskType.SABOTAGE, game: kind.Fixes.Values.First(), next: [.. kind.Fixes.Keys]);
            foreach (var (fix, game) in kind.Fixes) mFixes[fix] = match.Book.Make(fix, TaskType.SABOTAGE_FIX, game, next: []);
        }
    }

    /// <summary>Id of the active sabotage; null if there is none.</summary>
    public string? Active { get; private set; }
    public IEnumerable<string> Kinds => mKinds.Keys;
    public bool MayBegin => Active is null && mMatch.IsOpen && mMatch.Room.Timers.Left(TimerType.SABOTAGE_COOLDOWN, mMatch.Now) <= 0;

    /// <summary>True while the active sabotage can be repaired only by players who hold several spots at the same time.</summary>
    public bool NeedsTwo => Active is { } id && mMatch.Rules.Sabotage.Kinds[id].Spots > 1;

    /// <summary>Repairs of the active sabotage that nobody has finished yet.</summary>
    public IEnumerable<Chore> OpenFixes => mFixes.Values.Where(f => f.IsOpen && !f.IsDone);

    public bool Receive(Suspect sender, string command, KeyValues data)
    {
        string id = data.GetText(RequestKeys.TASK_ID) ?? "";
        switch (command)
        {
            case RoomSendCommands.START_TASK when mKinds.ContainsKey(id): Begin(sender, id); return true;
            case RoomSendCommands.START_TASK when mFixes.ContainsKey(id): BeginMending(sender, id); return true;
            case RoomSendCommands.COMPLETE_TASK when mFixes.ContainsKey(id): Mend(sender, id); return true;
            default: return false;
        }
    }

    public void Begin(Suspect sender, string id)
    {
        if (!sender.IsDevil || sender.HasLeft || !MayBegin || !mKinds.TryGetValue(id, out Chore? sabotage)) return;
        Active = id;
        mMending.Clear();
        MysteryRules.Mischief rules = mMatch.Rules.Sabotage.Kinds[id];
        // In the list of sabotages, "done" tells clients that the sabotage is active.
        sabotage.IsDone = true;
        foreach (string fix in rules.Fixes.Keys)
        {
            mFixes[fix].IsOpen = true;
            mFixes[fix].IsDone = false;
        }
        mMatch.Eyes.RangeInDark = rules.Sight;
        if (rules.WinIn > 0)
        {
            mMatch.Room.Timers.Start(TimerType.SABOTAGE_WIN_IN, rules.WinIn, mMatch.Now);
            mScheduledDefeat = mMatch.Room.Later.MoveOnAfter(rules.WinIn, mMatch.LoseBySabotage);
        }
        mMatch.Room.Tell(RoomHandleCommands.SABOTAGE_DONE, new KeyValues(capacity: 1).PutUtf(ResponseKeys.TASK_ID, id), AddStateTo(new KeyValues(capacity: 3)));
    }

    public void BeginMending(Suspect sender, string id)
    {
        // The message may have been delayed, so the player may have begun earlier.
        if (sender.IsPlaying && mMatch.Tasks.IsNear(sender, id)) mMending[sender] = (id, mMatch.Room.World.BeganAt(sender.Seat.Visitor));
    }

    public void Mend(Suspect sender, string id)
    {
        // A sabotage that needs several players at the same time is ended by Step.
        if (!mMatch.IsRunning || !sender.IsPlaying || NeedsTwo) return;
        if (!mFixes.TryGetValue(id, out Chore? fix) || !fix.IsOpen || fix.IsDone) return;
        if (!mMending.TryGetValue(sender, out var work) || work.Fix != id || !mMatch.Tasks.HasWorked(work.Since, fix.MinSeconds)) return;
        if (!mMatch.Tasks.IsNear(sender, id)) return;
        fix.IsDone = true;
        sender.Mended++;
        if (!OpenFixes.Any())
        {
            End(sender);
            return;
        }
        KeyValues repair = new KeyValues(capacity: 2).PutUtf(ResponseKeys.TASK_ID, id).PutByte(ResponseKeys.TASK_TYPE, (byte)fix.Kind);
        mMatch.Room.Tell(RoomHandleCommands.TASK_COMPLETED, repair, AddStateTo(new KeyValues(capacity: 3)));
    }

    /// <summary>Ends a sabotage that needs several players as soon as enough of its spots are held at the same time.</summary>
    public void Step()
    {
        if (!NeedsTwo) return;
        List<(Suspect Who, string Spot)> held = [.. mMatch.Living.Select(s => (Who: s, Spot: HeldBy(s))).Where(h => h.Spot.Length > 0)];
        if (held.DistinctBy(h => h.Spot).Count() < mMatch.Rules.Sabotage.Kinds[Active!].Spots) return;
        foreach (var (who, _) in held) who.Mended++;
        // One of them counts as the player who has finished the repair.
        End(by: held[^1].Who);
    }

    /// <summary>Id of the repair spot that the player holds, according to their client; empty if there is none, or if the player isn't near it.</summary>
    public string HeldBy(Suspect who)
    {
        string spot = who.Seat.CustomData?.GetText(PlayerCustomData.TOUCHDOWN_LOC) ?? "";
        if (spot.Length == 0) return "";
        bool isNear = SpotsOf(Active).Any(s => s.LocationId == spot && mMatch.Tasks.IsNear(who, s, mMatch.Rules.Reach.Use));
        return isNear ? spot : "";
    }

    public IEnumerable<TaskRoomData> SpotsOf(string? sabotage) =>
        sabotage is null ? [] : mMatch.Rules.Sabotage.Kinds[sabotage].Fixes.Keys.SelectMany(mMatch.Tasks.PlacesOf);

    /// <summary>Ends the active sabotage.</summary>
    /// <param name="by">The player who has finished the repair; null if a meeting ends the sabotage.</param>
    public void End(Suspect? by)
    {
        if (Active is not { } id) return;
        Active = null;
        mScheduledDefeat?.Cancel();
        // 0 means that the lights are on.
        mMatch.Eyes.RangeInDark = 0;
        mKinds[id].IsDone = false;
        foreach (Chore fix in mFixes.Values) fix.IsOpen = false;
        mMatch.Room.Timers.Stop(TimerType.SABOTAGE_WIN_IN);
        mMatch.Room.Timers.Start(TimerType.SABOTAGE_COOLDOWN, mMatch.Rules.Sabotage.Cooldown, mMatch.Now);
        mMatch.Room.Tell(RoomHandleCommands.SABOTAGE_FIXED,
            new KeyValues(capacity: 2).PutUtf(ResponseKeys.TASK_ID, id).PutUtf(ResponseKeys.PLAYER_ID, by?.Id ?? ""), AddStateTo(new KeyValues(capacity: 3)));
    }

    /// <summary>Adds the state of the sabotages to a record of changes to the room, and returns the same record.</summary>
    public KeyValues AddStateTo(KeyValues game) => game
        .PutObjects(Game.SABOTAGES, mKinds.Values.Select(s => s.Describe())).PutObjects(Game.SABOTAGE_FIXES, mFixes.Values.Select(s => s.Describe()))
        .PutObjects(Game.TIMERS, mMatch.Room.Timers.Describe(mMatch.Now));
}
