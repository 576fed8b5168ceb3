namespace Protocol.Rooms;

/// <summary>State of a player in the coin game. Tiles count from 1; 0 is none.</summary>
public sealed class GoForGoldPlayerPosition : Payload
{
    /// <summary>The tile on which the player sits.</summary>
    public int cPosition;

    /// <summary>The tile that the player has chosen.</summary>
    public int nPosition;

    /// <summary>True if another player has chosen the same tile.</summary>
    public bool isCollide;
    public int roundNo;
    public string team = "";
    public List<string> roundScoreList = [];

    public GoForGoldPlayerPosition()
    {
    }

    public GoForGoldPlayerPosition(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Int("pcps", ref cPosition);
        fields.Int("pnps", ref nPosition);
        fields.Bool("icol", ref isCollide);
        fields.Int("rno", ref roundNo);
        fields.Text("tm", ref team);
        fields.Texts("rwsc", ref roundScoreList);
    }
}
