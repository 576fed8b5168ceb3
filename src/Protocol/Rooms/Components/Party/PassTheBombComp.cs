namespace Protocol.Rooms;

/// <summary>State of a player in the bomb game: whether they hold a bomb, and to whom it would go next.</summary>
public sealed class PassTheBombComp : Payload
{
    public string playerId = "";
    public int roundNumber;
    public bool canPassBomb;
    public bool isHoldingBomb;
    public bool hasRequestedPass;
    public int PositionIndex;
    public int NextPlayerIndex;

    /// <summary>Points that the player has earned in this round by holding bombs.</summary>
    public int btps;

    public PassTheBombComp()
    {
    }

    public PassTheBombComp(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Text("pid", ref playerId);
        fields.Int("rno", ref roundNumber);
        fields.Bool("cptb", ref canPassBomb);
        fields.Bool("ihbm", ref isHoldingBomb);
        fields.Bool("isp", ref hasRequestedPass);
        fields.Int("cpps", ref PositionIndex);
        fields.Int("npps", ref NextPlayerIndex);
        fields.Int("btps", ref btps);
    }
}
