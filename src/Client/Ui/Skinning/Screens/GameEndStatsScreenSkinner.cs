namespace Client;

/// <summary>For the results of a classic match: the skin dresses only their rows (<see cref="ProfileStatsRow"/>), never the screen.</summary>
public sealed class GameEndStatsScreenSkinner : UISkinner
{
    public override void ApplySkin()
    {
    }
}
