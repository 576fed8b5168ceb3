namespace Client;

/// <summary>Sorts regions by their ping, the fastest first. Those that haven't been measured come before all others.</summary>
public sealed class GameRegionConfigComparer : IComparer<GameRegionConfig>
{
    public int Compare(GameRegionConfig? x, GameRegionConfig? y) => Comparer<long?>.Default.Compare(x?.PingRate, y?.PingRate);
}
