namespace Protocol.Rooms;

/// <summary>Number of lives that a fighter has left.</summary>
public sealed class Lives : Payload
{
    public int numberOfLives;
    public int maxLives;

    public Lives()
    {
    }

    public Lives(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Int("nl", ref numberOfLives);
        fields.Int("ml", ref maxLives);
    }
}
