namespace Server;

/// <summary>What the next turn of a wheel will show, what the last one paid, and trades of things won twice that the player has not been told of.</summary>
public sealed class WheelState
{
    public int Drawn { get; set; } = -1;

    /// <summary>The number of the next turn.</summary>
    public int Turn { get; set; } = 1;
    public List<Goods> Won { get; set; } = [];
    public Dictionary<string, Goods> WonInstead { get; set; } = [];
    public Dictionary<string, Goods> Traded { get; init; } = [];
}
