namespace Protocol.Rooms;

/// <summary>Who is out, the first one out first.</summary>
public sealed class EliminatedOrder : Payload
{
    public List<string> EliminatedPlayers = [];

    public EliminatedOrder()
    {
    }

    public EliminatedOrder(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Texts("ep", ref EliminatedPlayers);
}
