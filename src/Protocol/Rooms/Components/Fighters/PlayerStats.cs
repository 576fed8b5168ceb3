namespace Protocol.Rooms;

/// <summary>Kills, deaths and assists of a fighter, and who knocked them out last.</summary>
public sealed class PlayerStats : Payload
{
    /// <summary>The same number as <see cref="totalKill"/>, which is the one that clients read.</summary>
    public int killCount;

    /// <summary>True from the fighter's knock-out until the respawn.</summary>
    public bool isKilled;
    public bool playerInvisible;
    public string killerId = "";
    public int killStreak;
    public int totalKill;
    public int totalDeath;

    /// <summary>Ids of the players who assisted in the last knock-out of this fighter, separated by commas.</summary>
    public string assistPlayerId = "";

    /// <summary>Points for the last knock-out of this fighter.</summary>
    public int killScore;

    /// <summary>Points of each player in <see cref="assistPlayerId"/>, separated by commas.</summary>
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
