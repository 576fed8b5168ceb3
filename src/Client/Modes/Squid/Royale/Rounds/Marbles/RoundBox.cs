namespace Client;

/// <summary>The marks for one try in the score of a duel of marbles.</summary>
public sealed class RoundBox
{
    public Node WinTick = null!, LoseCross = null!;
}
