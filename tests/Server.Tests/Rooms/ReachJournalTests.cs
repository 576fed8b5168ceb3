/*
 * Measures from how far away a series of actions first work in four staged matches, and hands the
 * distances to a Journal. Each scene picks targets and lets RecordReach bring the acting player
 * closer step by step, attempting the action at each distance until it succeeds. The results
 * collect in mReaches, which the test copies and clears after each scene. Within a scene the order
 * matters, since later actions build on earlier ones: the reported body is that of the player just
 * killed. The first three scenes use the inherited mStaged, while the fight has its own
 * StagedFight.
 */
using System.Numerics;
using Maps;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms;
using Server.Rooms.Deduction;
using Server.Rooms.Deduction.Hide;
using Server.Rooms.Deduction.Prison;
using Server.Rooms.Shooter;

namespace Server.Tests.Rooms;

/// <summary>Records how near players have to come before the room lets them do something.</summary>
public sealed class ReachJournalTests : HiddenRolesStory
{
    const float kFar = 20, kStep = 0.1f;

    readonly List<string> mReaches = [];

    [Fact]
    public void Actions_work_only_from_the_recorded_distances()
    {
        var journal = new Journal("reach");
        InTheMansion();
        // The journal gets a copy, so clearing the list for the next scene cannot change this
        // entry.
        journal.Note("in the mansion", [.. mReaches]);
        mReaches.Clear();
        BehindTheFurniture();
        journal.Note("among the hiding places", [.. mReaches]);
        mReaches.Clear();
        InThePrison();
        journal.Note("in the prison", [.. mReaches]);
        mReaches.Clear();
        InAFight();
        journal.Note("in a fight", [.. mReaches]);
        journal.Close();
    }

    void InTheMansion()
    {
        var match = (MysteryMatch)Begin("mansion", GameMode.MURDER_MYSTERY, GameMap.MANSION, () => mStaged.Match is MysteryMatch { IsOpen: true });
        Chore chore = The("Ann").Chores.First(chore => chore.IsOpen);
        RecordReach("Ann", "begins a task", InFrontOf(match.Tasks.PlacesOf(chore.Id).First()), () =>
        {
            Send("Ann", RoomSendCommands.START_TASK, chore.Id);
            return chore.Started is not null;
        });
        MapVent vent = match.Map.Vents[3];
        RecordReach("Dev", "slips into a pipe", vent.At, () =>
        {
            // The message names the vent's own position from wherever Dev has been put, so only
            // his distance before the move varies between attempts.
            Move("Dev", new(vent.At.X, vent.At.Y, ventId: $"{vent.Id}", hiddenAtId: null, Direction.LEFT, (int)PlayerState.VentIn));
            return The("Dev").IsInVent;
        });
        // Brings Dev out of the pipe at the same spot, because he has to act as a killer next.
        Move("Dev", new(vent.At.X, vent.At.Y, ventId: null, hiddenAtId: null, Direction.LEFT, (int)PlayerState.Idle));
        // Without this wait, attempts could fail for a reason other than distance, and the journal
        // would show too short a reach.
        mStaged.Until(() => match.CanKill(The("Dev"), The("Cat")));
        RecordReach("Dev", "kills", The("Cat").Place, () =>
        {
            Send("Dev", RoomSendCommands.KILL, The("Cat").Id);
            return !The("Cat").IsPlaying;
        });
        RecordReach("Ann", "reports a body", The("Cat").Place, () =>
        {
            Send("Ann", RoomSendCommands.REPORT, The("Cat").Id);
            return match.Meeting.IsOn;
        });
        // The report has started a meeting, so ringing can only be measured once the match is open
        // again and Ben may ring.
        mStaged.Until(() => match.IsOpen);
        mStaged.Until(() => match.Meeting.CanRing(The("Ben")));
        RecordReach("Ben", "rings", InFrontOf(match.Map.Usables.First(usable => usable.Kind == "EMERGENCY_MEETING")), () =>
        {
            Send("Ben", RoomSendCommands.EMERGENCY_MEETING);
            return match.Meeting.IsOn;
        });
    }

    void BehindTheFurniture()
    {
        var match = (HideMatch)Begin("hiding", GameMode.HIDE_N_SEEK, GameMap.MANSION, () => mStaged.Match.IsRunning);
        HidingPlace place = match.Places.All[0];
        // A resting devil could spoil the measurements of Dev below, so the scene starts when none
        // rests.
        mStaged.Until(() => !match.Devils.Any(match.Rests));
        RecordReach("Ben", "hides", place.Exit, () => match.Places.Enter(The("Ben"), place));
        RecordReach("Dev", "looks into a place", place.Exit, () => match.Places.Search(The("Dev"), place));
        RecordReach("Dev", "catches", The("Ann").Place, () => match.Catch(The("Dev"), The("Ann")));
    }

    void InThePrison()
    {
        var match = (CopsMatch)Begin("prison", GameMode.COPS_N_ROBBERS, GameMap.PRISON, () => mStaged.Match.IsRunning);
        Vector2 middleOfRoom = match.Map.Rooms[0].Icons;
        // Ben's place is the target of both measurements below, so it decides how much free way
        // there is around him.
        PutAt("Ben", middleOfRoom);
        Run(1);
        RecordReach("Dev", "catches", The("Ben").Place, () => match.Capture(The("Dev"), The("Ben")));
        // Right after the capture, nobody can free Ben.
        mStaged.Until(() => match.Of(The("Ben")).OutOfReachUntil == default);
        RecordReach("Ann", "lets out", The("Ben").Place, () => match.Release(The("Ann"), The("Ben")));
    }

    void InAFight()
    {
        var staged = new StagedFight("EVT-LAMPS");
        ShooterMatch match = staged.Match;
        Fighter ann = match.Fighters[0];
        Fighter friend = match.Fighters.First(other => other.SquadId == ann.SquadId && other != ann);
        Vector2 giftPosition = Vector2.Zero;
        const string kKnockOutTag = "lt"; // for power-ups that knocked-out players drop
        match.Gifts.Drop(Powerup.HEALTH, kKnockOutTag, from: giftPosition, angle: 0, at: giftPosition, stays: 60);
        // Takes the newest spawner for the gift, so nothing else may be spawned between the drop
        // and this line.
        string gift = match.State.All(Types.SPAWNER).Last().Id;
        RecordReachOfAnn("takes a gift", giftPosition, () =>
        {
            match.PowerUps.Ask(ann, new EquippedPowerUpV2 { powerUpSpawnId = gift });
            // Comparing with zero is enough only for Ann's first gift in this fight.
            return ann.Tally.PowerUpsTaken > 0;
        });
        // The ID of a chest is its position in the list, counted from 1.
        RecordReachOfAnn("opens a chest", match.Map.Lootboxes[0].At, () =>
        {
            // This ID belongs to Lootboxes[0] above, so the two have to change together.
            match.ReceiveAction(ann.Occupant, ann.Occupant, ActionCommandTypes.OPEN_LOOT_BOX, new KeyValues().PutUtf("id", "1"));
            return ann.Tally.BoxesOpened > 0;
        });
        match.Fallen(friend, by: null, PlayerHealth.Type.Bullet);
        RecordReachOfAnn("helps up", friend.Position, () =>
        {
            match.ReceiveAction(ann.Occupant, ann.Occupant, ActionCommandTypes.REVIVE_PLAYER, new KeyValues().PutUtf("dp", friend.Id));
            // The start of the revival timer counts as success, so the friend need not be back up
            // yet.
            return friend.Actor.FindOneComp(Types.TIMER, Ids.PLAYER_REVIVE_TIMER) is not null;
        });

        // In a fight, obstacles don't prevent these actions, so any direction will do.
        void RecordReachOfAnn(string deed, Vector2 to, Func<bool> attempt) =>
            RecordReach($"Ann {deed}", to, Vector2.UnitX, at => StagedFight.Put(ann, at), attempt);
    }

    /// <summary>
    /// The direction is chosen once, before the first attempt, so all attempts lie on one straight
    /// line.
    /// </summary>
    void RecordReach(string name, string deed, Vector2 to, Func<bool> attempt) =>
        RecordReach($"{name} {deed}", to, LongestFreeDirection(to), at => PutAt(name, at), attempt);

    /// <summary>Lets a player attempt an action from nearer and nearer until it succeeds, and records the distance.</summary>
    /// <param name="direction">Direction from the target to the player.</param>
    /// <param name="put">Moves the player to a position.</param>
    /// <param name="attempt">Attempts the action, and returns whether it has succeeded.</param>
    void RecordReach(string what, Vector2 to, Vector2 direction, Action<Vector2> put, Func<bool> attempt)
    {
        float away = kFar;
        while (away > 0)
        {
            put(to + direction * away);
            // Leaves before the subtraction, so away is still the distance that worked. If an
            // action works up to 1.5, attempts fail from 20.0 down to 1.6 and 1.5 is recorded. If
            // none succeeds, the loop runs out and about 0 is recorded.
            if (attempt()) break;
            away -= kStep;
        }
        // One decimal matches kStep and hides the rounding errors that repeated subtraction adds
        // up.
        mReaches.Add(FormattableString.Invariant($"{what} from {away:0.0} away"));
    }

    /// <summary>Returns the direction in which the way from the target is free for the longest distance, since obstacles can prevent an action.</summary>
    Vector2 LongestFreeDirection(Vector2 to)
    {
        // Tries 16 directions, 22.5 degrees apart. Among equally free ones the first wins, so the
        // result is repeatable.
        return Enumerable.Range(0, 16).Select(DirectionOf).MaxBy(FreeDistance);

        static Vector2 DirectionOf(int sixteenth)
        {
            // For example, 4 sixteenths are a quarter turn, which gives about (0, 1).
            var (sin, cos) = MathF.SinCos(sixteenth * MathF.Tau / 16);
            return new Vector2(cos, sin);
        }

        // Looks no further than kFar, where the attempts begin. It reads the map of mStaged, so it
        // only suits scenes played there.
        float FreeDistance(Vector2 direction) => Vector2.Distance(to, mStaged.Match.Map.Obstacles.Reach(to, to + direction * kFar));
    }
}
