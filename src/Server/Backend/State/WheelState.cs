namespace Server;

/// <summary>
/// A reward wheel of a player: what the next turn will win, what the last one has won, and the replacements for duplicates.
/// </summary>
public sealed class WheelState
{
    /// <summary>Index of the piece that the next turn will win; -1 until it is drawn.</summary>
    public int Drawn { get; set; } = -1;

    /// <summary>Number of the next turn.</summary>
    public int Turn { get; set; } = 1;
    public List<Goods> Won { get; set; } = [];
    public Dictionary<string, Goods> WonInstead { get; set; } = [];
    public Dictionary<string, Goods> Traded { get; init; } = [];
}
