using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction.Prison;

/// <summary>The maze under the holding cell. Captured robbers may race through it, and the winner is set free.</summary>
public sealed class PrisonMaze(CopsMatch match) : MazeRace(match, match.Rules.Maze)
{
    const int kReleaseRooms = 3;

    readonly CopsMatch mMatch = match;

    protected override IEnumerable<Suspect> Entrants => mMatch.Captured.Where(inmate => inmate.IsOnDoor).Select(inmate => inmate.Who);

    /// <summary>True while a race is going on or about to begin in which a robber may still get free.</summary>
    public bool MayFree
    {
        get
        {
            if (!IsRunning) return false;
            IEnumerable<Suspect> racers = Status == MazeStatus.STARTING ? Entrants : Racers;
            return racers.Any(racer => racer.IsPlaying);
        }
    }

    public override void Step()
    {
        // It is too late for a race once all robbers are captured.
        if (Status == MazeStatus.AVAILABLE && Entrants.Count() >= mMatch.Room.Settings.MinPlayersForMaze && mMatch.IsAnybodyFree) Announce();
        base.Step();
    }

    public void StepOn(Suspect who)
    {
        if (Status != MazeStatus.AVAILABLE || !who.IsPlaying || !mMatch.Of(who).IsCaptured || mMatch.Of(who).IsOnDoor) return;
        bool isAtDoor = mMatch.Map.MazeDoor?.Box.Grown(mMatch.ReachTolerance).Contains(who.Place) == true;
        if (!isAtDoor) return;
        mMatch.Of(who).IsOnDoor = true;
        mMatch.TellChange(mMatch.Of(who), RoomHandleCommands.PLAYER_INMAZEACTIVATION_UPDATED);
    }

    public void StepOff(Suspect who)
    {
        if (Status != MazeStatus.AVAILABLE || !mMatch.Of(who).IsOnDoor) return;
        mMatch.Of(who).IsOnDoor = false;
        mMatch.TellChange(mMatch.Of(who), RoomHandleCommands.PLAYER_INMAZEACTIVATION_UPDATED);
    }

    public override void Finish(Suspect who)
    {
        if (IsAtFinish(who)) End(who.Id);
    }

    protected override void RunOut() => End(decidedFor: "");

    protected override void EndRaceFor(Suspect racer)
    {
        mMatch.Of(racer).IsOnDoor = false;
        if (racer.Id == DecidedFor) mMatch.SetFree(racer);
    }

    /// <summary>The position to which a racer is brought after the race: their cell or, for the winner, one of the release rooms.</summary>
    protected override Vector2 PlaceAfterRace(Suspect racer)
    {
        if (racer.Id == DecidedFor)
        {
            int releaseRoom = mMatch.Chance.Next(1, kReleaseRooms + 1);
            return mMatch.Map.Spawns[$"mReleaseRoom{releaseRoom}"][0];
        }
        string cellNumber = mMatch.Of(racer).Cell["C".Length..];
        return mMatch.Map.Spawns[$"mCaptureRoom{cellNumber}"][0];
    }

    protected override KeyValues Describe(ClassicSeat reader, Suspect racer) => mMatch.Describe(reader, mMatch.Of(racer));
}
