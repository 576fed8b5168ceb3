namespace Protocol.Rooms;

/// <summary>Kills, deaths and assists of a fighter, and who knocked them out last.</summary>
public sealed class PlayerStats : Payload
{
    public int killCount;
    public bool isKilled;
    public bool playerInvisible;
    public string killerId = "";
    public int killStreak;
    public int totalKill;
    public int totalDeath;
    public string assistPlayerId = "";
    public int killScore;
    public string assistScore = "";
    public int totalAssist;

    public PlayerStats()
    {
    }

    public PlayerStats(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Int("ckl", ref killCount);
        fields.Bool("ikl", ref isKilled);
        fields.Bool("inv", ref playerInvisible);
        fields.Text("kid", ref killerId);
        fields.Int("kls", ref killStreak);
        fields.Int("tkl", ref totalKill);
        fields.Int("tdt", ref totalDeath);
        fields.Text("apid", ref assistPlayerId);
        fields.Int("ksc", ref killScore);
        fields.Text("asc", ref assistScore);
        fields.Int("tass", ref totalAssist);
    }
}
