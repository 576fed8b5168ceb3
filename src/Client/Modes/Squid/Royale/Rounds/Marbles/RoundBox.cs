namespace Client;

/// <summary>One try on the score of a match of marbles.</summary>
public sealed class RoundBox
{
    public Node WinTick = null!, LoseCross = null!;
}
