namespace Protocol.Rooms;

/// <summary>The coin game: its round and the numbers on the platforms.</summary>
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
