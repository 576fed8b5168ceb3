namespace Client;

/// <summary>Leaves the results screen as it is. The skin applies only to its rows, see <see cref="ProfileStatsRow"/>.</summary>
public sealed class GameEndStatsScreenSkinner : UISkinner
{
    public override void ApplySkin()
    {
    }
}
