namespace Server;

/// <summary>What the next turn of a wheel will show, and trades of things won twice that the player has not been told of.</summary>
public sealed class WheelState
{
    public int Drawn { get; set; } = -1;
    public Dictionary<string, Goods> Traded { get; init; } = [];
}
