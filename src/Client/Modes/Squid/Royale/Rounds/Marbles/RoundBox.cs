namespace Client;

/// <summary>The marks for one try in the score of a marbles match.</summary>
public sealed class RoundBox
{
    public Node WinTick = null!, LoseCross = null!;
}
