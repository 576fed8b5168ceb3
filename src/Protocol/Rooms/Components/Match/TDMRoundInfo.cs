namespace Protocol.Rooms;

/// <summary>The round of a team match, and the score or lead with which a team wins it early. In matches with lives, neither ends the match.</summary>
public sealed class TDMRoundInfo : Payload
{
    public int roundNo;
    public bool currentRoundWinner;
    public int countOfWin;
    public int countOfPlayerKillForRound;
    public int roundWinScoreThreshold;
    public int teamScoreDiffToWin;
    public double roundDuration;

    public TDMRoundInfo()
    {
    }

    public TDMRoundInfo(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Int("rno", ref roundNo);
        fields.Bool("crwr", ref currentRoundWinner);
        fields.Int("cwnr", ref countOfWin);
        fields.Int("crpk", ref countOfPlayerKillForRound);
        fields.Int("wnsc", ref roundWinScoreThreshold);
        fields.Int("scdif", ref teamScoreDiffToWin);
        fields.Double("rtm", ref roundDuration);
    }
}
