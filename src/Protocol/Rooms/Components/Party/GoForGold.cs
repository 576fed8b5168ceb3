namespace Protocol.Rooms;

/// <summary>The round of the coin game, and the number of coins on each tile.</summary>
public sealed class GoForGold : Payload
{
    public int roundNo;
    public List<int> playGround = [];

    public GoForGold()
    {
    }

    public GoForGold(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Int("rno", ref roundNo);
        fields.Ints("pgd", ref playGround);
    }
}
