namespace Protocol.Rooms;

/// <summary>The players of a squad, with its colour and animal. On the room's own actor, it lists all players with whom the match began.</summary>
public sealed class Squad : Payload
{
    public List<string> Players = [];
    public List<string> LeftPlayers = [];
    public string ColorName = "";
    public string AnimalName = "";

    public Squad()
    {
    }

    public Squad(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Texts("plys", ref Players);
        fields.Texts("lplys", ref LeftPlayers);
        fields.Text("cn", ref ColorName);
        fields.Text("an", ref AnimalName);
    }
}
