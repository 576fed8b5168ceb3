namespace Protocol.Rooms;

/// <summary>Number of times that a player and an opponent have killed each other. Our server doesn't send it.</summary>
public sealed class PumbleWarPlayerDeathSummary : Payload
{
    public string playerId = "";
    public string opponentPlayerId = "";
    public int deathCount;
    public int killCount;
    public int tempDeathCount;
    public int tempKillCount;

    public PumbleWarPlayerDeathSummary()
    {
    }

    public PumbleWarPlayerDeathSummary(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Text("pid", ref playerId);
        fields.Text("opid", ref opponentPlayerId);
        fields.Int("dcnt", ref deathCount);
        fields.Int("kcnt", ref killCount);
        fields.Int("tdcnt", ref tempDeathCount);
        fields.Int("tkcnt", ref tempKillCount);
    }
}
