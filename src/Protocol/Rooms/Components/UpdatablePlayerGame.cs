namespace Protocol.Rooms;

/// <summary>Changed data of a player. Not in use: neither our clients nor our server send it.</summary>
public sealed class UpdatablePlayerGame : Payload
{
    public string name = "";
    public int color;
    public string encryptedPlayerGame = "";

    public UpdatablePlayerGame()
    {
    }

    public UpdatablePlayerGame(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Text("nm", ref name);
        fields.Int("clr", ref color);
        fields.Text("epg", ref encryptedPlayerGame);
    }
}
