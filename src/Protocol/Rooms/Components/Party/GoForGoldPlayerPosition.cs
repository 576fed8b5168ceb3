namespace Protocol.Rooms;

/// <summary>A player in the coin game: the platforms stood on and chosen.</summary>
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
