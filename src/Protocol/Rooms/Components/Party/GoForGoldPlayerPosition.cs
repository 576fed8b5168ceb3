namespace Protocol.Rooms;

/// <summary>State of a player in the coin game: where they sit, and the tile they have chosen. Tiles count from 1; 0 is none.</summary>
public sealed class GoForGoldPlayerPosition : Payload
{
    public int cPosition;
    public int nPosition;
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
