using System.Numerics;
using Protocol.Rooms;
using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction.Prison;

/// <summary>A bot among the robbers: commits its crimes, runs from cops, frees friends, and races for the way out when it sits itself.</summary>
sealed class Robber(Inmates inmates, Suspect me) : Fugitive(inmates.Match, me)
{
    /// <summary>Seconds for which he leaves the trapdoor to players who sit there too.</summary>
    const double kLeavesDoor = 8;

    /// <summary>Nearer than this he lets no cop come, whatever he is about.</summary>
    const float kDares = 3;

    readonly CopsMatch mMatch = inmates.Match;
    string? mCrime;
    bool mIsBusy, mFrees;

    Inmate Myself => mMatch.Of(Me);

    /// <summary>The door takes no more than a race needs: those who stand on it and the players who may want to are enough.</summary>
    bool IsDoorWanted => mMatch.Captured.Count(inmate => inmate.IsOnDoor || !inmate.Who.IsBot) >= mMatch.Room.Settings.MinPlayersForMaze;

    /// <summary>For a friend, and under the eyes of a cop who never leaves his post, he dares it, or that one would win by standing there.</summary>
    protected override IEnumerable<Suspect> Hunters => mMatch.Devils.Where(
        cop => (!mFrees && (mCrime is null || !inmates.IsPostedAt(mCrime, cop))) || Vector2.Distance(cop.Place, Me.Place) < kDares);
    protected override double Attention => mIsBusy ? inmates.Rules.NoticesAtWork : inmates.Rules.Notices;
    public bool IsOnTheRun => IsFleeing;
    protected override bool IsOutOfReach => Myself.IsCaptured || mMatch.Maze.Has(Me);

    protected override void Notice()
    {
        bool wasFleeing = IsFleeing;
        base.Notice();
        if (IsFleeing) mFrees = false;
        if (wasFleeing || !IsFleeing || mCrime is null) return;
        inmates.WasScaredFrom(mCrime, mMatch.Devils.MinBy(cop => Vector2.DistanceSquared(cop.Place, Danger))!);
        mCrime = null;
    }

    protected override IEnumerable<bool> NextPlan()
    {
        IsFleeing = mIsBusy = mFrees = false;
        mCrime = null;
        if (Myself.IsCaptured) return SitInCell();
        // People are freed before bots: nobody sits for long.
        Suspect? friend = mMatch.Captured.Where(inmate => inmate.SafeUntil == default && !mMatch.Maze.Has(inmate.Who))
            .Select(inmate => inmate.Who).OrderBy(who => who.IsBot).ThenByDescending(FromCops).FirstOrDefault();
        if (friend is not null && Chance.NextDouble() < inmates.FreesNow * (friend.IsBot ? 0.6 : 1)) return Free(friend);
        if (NextChore() is not { } chore) return friend is null ? Stroll() : Free(friend);
        mIsBusy = true;
        mCrime = chore.Id;
        return Work(chore, inmates.Rules.TaskSeconds);
    }

    float FromCops(Suspect friend) => mMatch.Devils.Select(cop => Vector2.Distance(cop.Place, friend.Place)).DefaultIfEmpty().Min();

    IEnumerable<bool> Free(Suspect friend)
    {
        mFrees = true;
        Legs.GoTo(friend.Place);
        while (Legs.IsWalking && mMatch.Of(friend).IsCaptured)
        {
            if (Vector2.Distance(Me.Place, friend.Place) < mMatch.Rules.Catch.Reach + 0.3f && mMatch.Release(Me, friend)) yield break;
            // He walks about in there.
            if (Vector2.Distance(Me.Place, friend.Place) < 6) Legs.GoTo(friend.Place);
            yield return true;
        }
        yield return true;
    }

    /// <summary>Up and down, and onto the trapdoor when it is open.</summary>
    IEnumerable<bool> SitInCell()
    {
        while (Myself.IsCaptured && !mMatch.Maze.Has(Me))
        {
            bool isOpen = mMatch.Maze.Status == MazeStatus.AVAILABLE;
            if (isOpen && mMatch.Map.MazeDoor is { } door)
            {
                foreach (bool step in Wait(Between([1, 5]) + (IsDoorWanted ? kLeavesDoor : 0))) yield return step;
                foreach (bool step in Walk(door.Box.Middle)) yield return step;
                mMatch.Maze.StepOn(Me);
                while (Myself.IsOnDoor && !mMatch.Maze.Has(Me)) yield return true;
            }
            foreach (bool step in Wait(Between([0.5, 2]))) yield return step;
            Vector2 aside = Me.Place + new Vector2(Chance.NextSingle() * 6 - 3, Chance.NextSingle() * 6 - 3);
            if (Legs.Map.Walk.Nearest(aside, 2, Me.Place) is { } there)
                foreach (bool step in Walk(there)) yield return step;
            yield return true;
        }
    }
}
