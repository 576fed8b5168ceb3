namespace Client;

/// <summary>Carries a ghost who does not steer along with somebody who runs through the maze: there is something to see, also for who is out.</summary>
sealed class MazeCompany(PlayerController ghost)
{
    const float kBeside = 1.5f, kRests = 3;

    PlayerController? mRunner;
    double mDriftsFrom;

    /// <summary>Whoever has flown somewhere himself gets to look round there.</summary>
    public Vector2 Steer()
    {
        var wish = ghost.ReadKeys();
        if (wish != default) mDriftsFrom = Clock.Now + kRests;
        if (Clock.Now < mDriftsFrom) return wish;
        if (!Runs(mRunner)) mRunner = MatchPeople.All.Where(Runs).MinBy(other => Away(other).LengthSquared());
        return mRunner is null || Away(mRunner).Length() < kBeside ? default : Away(mRunner);
    }

    Vector2 Away(PlayerController other) => other.Node.WorldPosition - ghost.Node.WorldPosition;

    static bool Runs(PlayerController? other) => other.IsAlive() && other is { IsGhoat: false, IsFarOff: false, Player: { IsAlive: true, MazeFinishedAt: 0 } };
}
