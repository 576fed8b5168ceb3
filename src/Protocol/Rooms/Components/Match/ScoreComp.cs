namespace Protocol.Rooms;

/// <summary>Points of a player or squad.</summary>
public sealed class ScoreComp : Payload
{
    public int Score;

    public ScoreComp()
    {
    }

    public ScoreComp(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Int("s", ref Score);
}
