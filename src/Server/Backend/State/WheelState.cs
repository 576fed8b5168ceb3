namespace Server;

/// <summary>The state of a reward wheel for one player.</summary>
public sealed class WheelState
{
    /// <summary>Index of the piece that the next turn will win; -1 until it is drawn.</summary>
    public int Drawn { get; set; } = -1;

    /// <summary>Number of the next turn.</summary>
    public int Turn { get; set; } = 1;

    /// <summary>What the last turn has won.</summary>
    public List<Goods> Won { get; set; } = [];

    /// <summary>What the last turn has won instead of items that the player already had, by item.</summary>
    public Dictionary<string, Goods> WonInstead { get; set; } = [];

    /// <summary>What any turn has won instead of items that the player already had, by item, until the client asks for it.</summary>
    public Dictionary<string, Goods> Traded { get; init; } = [];
}
