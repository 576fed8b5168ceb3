using System.Numerics;
using Maps;
using Protocol.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Deduction.Bots;

namespace Server.Rooms.Deduction.Prison;

/// <summary>A bot that plays a robber: commits its crimes, flees from cops, frees other robbers, and races through the maze when it is captured.</summary>
sealed class Robber(PrisonBots bots, Suspect me) : Fugitive(bots.Match, me)
{
    /// <summary>Seconds for which a captured bot leaves the trapdoor to captured players.</summary>
    const double kTrapdoorDelay = 8;

    /// <summary>Distance at which the bot flees from every cop, whatever it is doing, in world units.</summary>
    const float kFleeDistance = 3;

    /// <summary>Distance beyond the usual reach from which the bot frees somebody, in world units.</summary>
    const float kExtraReach = 0.3f;

    /// <summary>Distance within which the bot follows the movements of the robber whom it wants to free, in world units.</summary>
    const float kFollowDistance = 6;

    /// <summary>Factor for the chance that the bot first frees a captured bot, compared with a captured player.</summary>
    const double kUrgencyOfBots = 0.6;

    readonly CopsMatch mMatch = bots.Match;

    /// <summary>Id of the crime that the bot has set out to commit; null if it is doing something else.</summary>
    string? mCrimeId;
    bool mIsWorking, mIsFreeing;

    PrisonState Myself => mMatch.Of(Me);

    /// <summary>True if captured players and the robbers on the trapdoor are enough for a race. Bots then leave the trapdoor to players for a while.</summary>
    bool IsDoorWanted => mMatch.Captured.Count(inmate => inmate.IsOnDoor || !inmate.Who.IsBot) >= mMatch.Room.Settings.MinPlayersForMaze;

    /// <summary>
    /// The cops from whom the bot flees. A cop who guards the place of the bot's crime counts only if very near, or cops would win by standing still there.
    /// While the bot is freeing somebody, all cops count only if very near.
    /// </summary>
    protected override IEnumerable<Suspect> Hunters => mMatch.Devils.Where(cop => !Ignores(cop) || Vector2.Distance(cop.Place, Me.Place) < kFleeDistance);

    bool Ignores(Suspect cop) => mIsFreeing || (mCrimeId is not null && bots.IsPostedAt(mCrimeId, cop));

    protected override double Attention => mIsWorking ? bots.Rules.NoticesAtWork : bots.Rules.Notices;
    protected override bool IsOutOfReach => Myself.IsCaptured || mMatch.Maze.Has(Me);

    /// <summary>Gives up what the bot was doing. If that was a crime, the bots remember which cop has scared it away.</summary>
    protected override void OnScared(Suspect hunter)
    {
        mIsFreeing = false;
        if (mCrimeId is null) return;
        // If several cops stand in the same place, the first of them is always chosen, so that all robbers remember the same cop.
        Suspect scaredBy = mMatch.Devils.First(cop => cop.Place == hunter.Place);
        bots.WasScaredFrom(mCrimeId, scaredBy);
        mCrimeId = null;
    }

    protected override IEnumerable<WaitFor> NextPlan()
    {
        IsFleeing = mIsWorking = mIsFreeing = false;
        mCrimeId = null;
        if (Myself.IsCaptured) return SitInCell();
        Suspect? friend = FriendToFree();
        if (friend is not null && FreesBeforeWork(friend)) return Free(friend);
        if (NextChore() is { } crime)
        {
            mIsWorking = true;
            mCrimeId = crime.Id;
            return Work(crime, bots.Rules.TaskSeconds);
        }
        // Without a crime to commit, the bot has time to free others.
        return friend is null ? Stroll() : Free(friend);
    }

    /// <summary>
    /// Decides by chance whether the bot frees this robber before it commits its next crime. The chance is smaller if the robber is a bot too.
    /// </summary>
    bool FreesBeforeWork(Suspect friend)
    {
        double urgency = friend.IsBot ? kUrgencyOfBots : 1;
        return Chance.NextDouble() < bots.RescueChance * urgency;
    }

    /// <summary>The captured robber who is freed next; null if nobody can be freed. Players come before bots, so that they don't have to wait long.</summary>
    Suspect? FriendToFree()
    {
        // Robbers who were just captured are still invincible, and can't be freed yet.
        IEnumerable<PrisonState> inmates = mMatch.Captured.Where(inmate => !inmate.IsInvincible && !mMatch.Maze.Has(inmate.Who));
        return inmates.Select(inmate => inmate.Who).OrderBy(who => who.IsBot).ThenByDescending(DistanceFromCops).FirstOrDefault();
    }

    float DistanceFromCops(Suspect friend) => mMatch.Devils.Select(cop => Vector2.Distance(cop.Place, friend.Place)).DefaultIfEmpty().Min();

    IEnumerable<WaitFor> Free(Suspect friend)
    {
        mIsFreeing = true;
        Legs.GoTo(friend.Place);
        while (Legs.IsWalking && mMatch.Of(friend).IsCaptured)
        {
            // Release itself accepts more distance, because the positions of players arrive late.
            bool isAtHand = Vector2.Distance(Me.Place, friend.Place) < mMatch.Rules.Catch.Reach + kExtraReach;
            bool isFreed = isAtHand && mMatch.Release(Me, friend);
            if (isFreed) yield break;
            // The captured robber may walk about in the cell. From afar, the way there stays the same.
            if (Vector2.Distance(Me.Place, friend.Place) < kFollowDistance) Legs.GoTo(friend.Place);
            yield return WaitFor.NextThought;
        }
        // The bot pauses for a moment before its next plan.
        yield return WaitFor.NextThought;
    }

    /// <summary>Walks up and down in the cell, and onto the trapdoor when it is open.</summary>
    IEnumerable<WaitFor> SitInCell()
    {
        while (Myself.IsCaptured && !mMatch.Maze.Has(Me))
        {
            bool isOpen = mMatch.Maze.Status == MazeStatus.AVAILABLE;
            if (isOpen && mMatch.Map.MazeDoor is { } door)
                foreach (WaitFor pause in WaitOnTrapdoor(door)) yield return pause;
            foreach (WaitFor pause in Wait(Between([0.5, 2]))) yield return pause;
            foreach (WaitFor pause in WalkAside()) yield return pause;
            yield return WaitFor.NextThought;
        }
    }

    /// <summary>Walks onto the trapdoor after a while, and stays there until the race begins or the bot is no longer on it.</summary>
    IEnumerable<WaitFor> WaitOnTrapdoor(MapMazeDoor door)
    {
        double delay = Between([1, 5]);
        if (IsDoorWanted) delay += kTrapdoorDelay;
        foreach (WaitFor pause in Wait(delay)) yield return pause;
        foreach (WaitFor pause in Walk(door.Box.Middle)) yield return pause;
        mMatch.Maze.StepOn(Me);
        while (Myself.IsOnDoor && !mMatch.Maze.Has(Me)) yield return WaitFor.NextThought;
    }

    /// <summary>Walks to a random point, up to 3 units away in each direction.</summary>
    IEnumerable<WaitFor> WalkAside()
    {
        Vector2 aside = Me.Place + new Vector2(Chance.NextSingle() * 6 - 3, Chance.NextSingle() * 6 - 3);
        if (Legs.Map.Walk.Nearest(aside, within: 2, reachableFrom: Me.Place) is not { } there) yield break;
        foreach (WaitFor pause in Walk(there)) yield return pause;
    }
}
